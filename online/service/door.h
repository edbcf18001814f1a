#pragma once

#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

namespace Cloud {

// One end of a connection, open as long as anybody holds it.
struct Socket {
    explicit Socket(int number) : number(number) {}
    ~Socket();
    Socket(const Socket&) = delete;

    const int number;
};

// The way in from this machine, which other people may use, too. Whoever comes has to bring the secret in the
// head of his request, and soon. Until then he gets no thread and little memory, and when too many stand
// there, the one who has stood longest goes.
class Door {
public:
    // `start` is the head, and what came with it.
    using Welcome = std::function<void(std::shared_ptr<Socket> guest, std::string start)>;

    // Throws when the port is taken; 0 leaves the choice to the system.
    Door(int port, std::string secret, Welcome welcome);
    ~Door();

    int Port() const { return port; }

private:
    struct Stranger;

    void Watch(std::stop_token closing);
    void LetStandInFront(std::vector<Stranger>& strangers);
    // Whether he stays a stranger; otherwise he was welcomed or sent away.
    bool Hear(Stranger& stranger);
    bool KnowsSecret(const std::string& head) const;

    const std::string secret;
    const Welcome welcome;
    const Socket listener;
    int port = 0;
    std::jthread watching;
};

}  // namespace Cloud
