#pragma once

#include <map>
#include <string>

#include "engine/basics/json.h"
#include "online/service/database_tree.h"

namespace Cloud {

struct WebRequest {
    std::string method;
    TreePath path;                                // without the first part, which chose who answers
    std::map<std::string, std::string> fields{};  // of the query or of a form
    std::string token{};                          // of the Authorization header
    std::string body{};
};

struct WebAnswer {
    int status = 200;
    std::string body{};
    std::string type = "application/json";
    std::string date{};
    bool breaksOff = false;  // the connection, after half of the body

    static WebAnswer Json(const Engine::Value& value) { return {.body = Engine::WriteJson(value)}; }
    static WebAnswer Error(int status, const std::string& reason) {
        return {.status = status, .body = Engine::WriteJson(Engine::ValueMap{{"error", reason}})};
    }
};

}  // namespace Cloud
