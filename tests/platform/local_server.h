/*
 * Listens on a loopback port while one worker thread takes the connections in turn: wait, accept,
 * read, ask the callback, send. The constructor has the port open before the thread starts, so a
 * client may connect as soon as the object exists. The destructor joins the thread before it
 * closes the sockets, which is why the list of clients needs no lock.
 */
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

// Answers every request on this machine's own address with what `answer` makes of it; an empty answer leaves
// the client waiting.
class LocalServer {
public:
    explicit LocalServer(std::function<std::string(const std::string& request)> answer)
        : answer(std::move(answer)) {
        // The port stays 0, so the system picks a free one, and getsockname below tells which.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 8) != 0)
            throw std::runtime_error("the test server cannot listen");
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        thread = std::jthread([this](std::stop_token stop) { Serve(stop); });
    }
    ~LocalServer() {
        thread.request_stop();
        thread.join();
        for (int client : clients) close(client);
        close(listener);
    }

    std::string url;

private:
    void Serve(std::stop_token stop) {
        while (!stop.stop_requested()) {
            pollfd waiting{listener, POLLIN, 0};
            // The wait ends after 20 ms even without a client, so that a stop request is noticed
            // soon.
            if (poll(&waiting, 1, 20) <= 0) continue;
            const int client = accept(listener, nullptr, nullptr);
            clients.push_back(client);
            char buffer[4096];
            const ssize_t size = recv(client, buffer, sizeof buffer, 0);
            const std::string text = answer(std::string(buffer, std::max<ssize_t>(size, 0)));
            if (text.empty()) continue;
            send(client, text.data(), text.size(), MSG_NOSIGNAL);
            // Ends the answer for a client that reads until the stream closes; the descriptor
            // stays open until the destructor.
            shutdown(client, SHUT_WR);
        }
    }

    std::function<std::string(const std::string&)> answer;
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::vector<int> clients;
    std::jthread thread;
};
