#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <thread>

#include "online/service/web.h"

namespace httplib {
class Server;
}

namespace Cloud {

// Takes requests from this machine, each on one of a few threads of its own.
class WebServer {
public:
    using Answer = std::function<WebAnswer(WebRequest)>;

    explicit WebServer(Answer answer);
    ~WebServer();

    // Throws when the port is taken; 0 leaves the choice to the system.
    void Start(int port);
    void Stop();
    int Port() const { return port; }

private:
    const Answer answer;
    std::unique_ptr<httplib::Server> web;
    std::thread listening;
    std::atomic<int> port = 0;
};

// The names in an address. It is split before it is decoded, so that no name leads anywhere else; "//" is
// "/".
TreePath PathOf(const std::string& address);

}  // namespace Cloud
