#pragma once

#include <atomic>
#include <functional>
#include <memory>

#include "engine/platform/thread_pool.h"
#include "online/service/door.h"
#include "online/service/web.h"

namespace Cloud {

// Takes requests from whoever on this machine knows the secret, each on one of a few threads of its own.
class WebServer {
public:
    using Answer = std::function<WebAnswer(WebRequest)>;

    explicit WebServer(Answer answer);
    ~WebServer();

    // Throws when the port is taken; 0 leaves the choice to the system.
    void Start(int port, const std::string& secret);
    void Stop();
    int Port() const { return port; }

private:
    class Protocol;

    const Answer answer;
    const std::unique_ptr<Protocol> protocol;
    std::unique_ptr<Engine::ThreadPool> workers;
    std::unique_ptr<Door> door;
    std::atomic<int> port = 0;
};

// The names in an address. It is split before it is decoded, so that no name leads anywhere else; "//" is
// "/".
TreePath PathOf(const std::string& address);

}  // namespace Cloud
