#pragma once

#include "online/service/token_desk.h"

namespace Cloud {

// The social network of the sandbox: a few people, all friends of each other, whom
// resources/service/people.json names. Anybody may log in as one who isn't there only as a friend. Some don't
// play yet.
class Graph {
public:
    explicit Graph(TokenDesk& desk) : desk(desk) {}
    // `url` is the graph's own address, ending in a slash.
    WebAnswer Answer(const WebRequest& request, const std::string& url, Engine::DateTime now);

private:
    static WebAnswer Invitable();
    WebAnswer Friends(const WebRequest& request, const std::string& person, const std::string& url) const;

    TokenDesk& desk;
};

}  // namespace Cloud
