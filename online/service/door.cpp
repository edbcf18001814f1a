/*
 * Listens on the loopback address and passes a connection on once its HTTP head has arrived with
 * the right Service-Secret line. A single thread polls the listener together with the strangers,
 * connections whose head is still incomplete. Whoever shows the secret goes to welcome with all
 * bytes read so far; a wrong or absent one is answered with 403, and slow or overlong ones are
 * dropped.
 */
#include "online/service/door.h"

#include <arpa/inet.h>
#include <openssl/crypto.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <stdexcept>
#include <string_view>

namespace Cloud {

namespace {

constexpr size_t MaxHeadBytes = 16 << 10;
constexpr size_t MaxStrangers = 64;
// Counted from the arrival; further bytes do not prolong it.
constexpr auto Patience = std::chrono::seconds(5);
constexpr int LookAroundMilliseconds = 200;

int Listen(int listener, int port) {
    const int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* const plain = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    // With port 0 the system chooses one, so the real number is asked for afterwards.
    if (bind(listener, plain, size) != 0 || listen(listener, SOMAXCONN) != 0 ||
        getsockname(listener, plain, &size) != 0)
        throw std::runtime_error("the local service cannot listen: the port is taken");
    return ntohs(address.sin_port);
}

}  // namespace

Socket::~Socket() {
    if (number >= 0) close(number);
}

struct Door::Stranger {
    std::shared_ptr<Socket> socket;
    std::string said{};
    std::chrono::steady_clock::time_point leaves = std::chrono::steady_clock::now() + Patience;
};

// The thread uses the listener, the secret and welcome at once, so the class must declare watching
// after them.
Door::Door(int wantedPort, std::string secret, Welcome welcome)
    : secret(std::move(secret)),
      welcome(std::move(welcome)),
      listener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)),
      port(Listen(listener.number, wantedPort)),
      watching([this](std::stop_token closing) { Watch(closing); }) {}

Door::~Door() {
    // The request alone would not end a poll that waits without limit because nobody stands in
    // front.
    watching.request_stop();
    shutdown(listener.number, SHUT_RDWR);  // wakes whoever watches
}

void Door::Watch(std::stop_token closing) {
    std::vector<Stranger> strangers;
    while (!closing.stop_requested()) {
        std::vector<pollfd> events{{listener.number, POLLIN, 0}};
        for (const Stranger& stranger : strangers) events.push_back({stranger.socket->number, POLLIN, 0});
        // With strangers it wakes every 200 ms, so that a silent one is dismissed soon after its
        // time is up.
        poll(events.data(), events.size(), strangers.empty() ? -1 : LookAroundMilliseconds);

        const auto now = std::chrono::steady_clock::now();
        std::erase_if(strangers,
                      [&](Stranger& stranger) { return now > stranger.leaves || !Hear(stranger); });
        if (events[0].revents) LetStandInFront(strangers);
    }
}

void Door::LetStandInFront(std::vector<Stranger>& strangers) {
    // The guest's socket itself stays blocking; Hear avoids waiting by a flag on each call.
    const int guest = accept4(listener.number, nullptr, nullptr, SOCK_CLOEXEC);
    if (guest < 0) {  // the program has no room for another file: it must not ask again and again
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return;
    }
    // The first has waited longest and gives up its place.
    if (strangers.size() == MaxStrangers) strangers.erase(strangers.begin());
    strangers.push_back({std::make_shared<Socket>(guest)});
}

bool Door::Hear(Stranger& stranger) {
    char heard[MaxHeadBytes];
    const ssize_t size =
        recv(stranger.socket->number, heard, sizeof heard - stranger.said.size(), MSG_DONTWAIT);
    if (size < 0) return errno == EAGAIN || errno == EINTR;
    stranger.said.append(heard, static_cast<size_t>(size));
    const size_t end = stranger.said.find("\r\n\r\n");
    // A size of 0 means that the other side has finished sending, so the head can no longer be
    // completed.
    if (end == stranger.said.npos) return size > 0 && stranger.said.size() < MaxHeadBytes;

    // The two extra bytes keep the line end of the last header, where the secret may stand.
    if (KnowsSecret(stranger.said.substr(0, end + 2))) {
        // Runs on the watching thread, so nobody else is heard until it returns. Bytes after the
        // head are handed over too.
        welcome(std::move(stranger.socket), std::move(stranger.said));
    } else {
        constexpr std::string_view refusal =
            "HTTP/1.1 403 Forbidden\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        // Without MSG_NOSIGNAL a peer that has already gone could end the program by SIGPIPE.
        send(stranger.socket->number, refusal.data(), refusal.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    }
    return false;
}

bool Door::KnowsSecret(const std::string& head) const {
    // The leading line break ties the name to the start of a line. Case and the single space must
    // match exactly.
    constexpr std::string_view name = "\r\nService-Secret: ";
    const size_t found = head.find(name);
    if (found == head.npos) return false;
    const size_t start = found + name.size();
    const std::string said = head.substr(start, head.find("\r\n", start) - start);
    // CRYPTO_memcmp needs equal lengths, so these are compared first.
    return said.size() == secret.size() && CRYPTO_memcmp(said.data(), secret.data(), secret.size()) == 0;
}

}  // namespace Cloud
