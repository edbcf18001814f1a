#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "engine/basics/named_enum.h"
#include "engine/basics/value.h"

namespace Cloud {

// How the service fails: it answers everything with an error, late, with nonsense, or only half; or it tells
// a starting game that the machine lacks what the cloud needs. For one that is gone, call Stop.
NAMED_ENUM(ServiceFault, None, Refuse, Slow, Rubbish, Lost, MissingDependencies)

// Stands for every hosted service the game talks to and speaks their protocols: token exchange, database,
// files, remote configuration, analytics rows, internet time and the country of an address. Only this machine
// reaches it, and only who can read the secret that lies in its folder, new at every start.
class LocalService {
public:
    // Keeps its data in the folder, which need not exist yet and becomes its owner's alone.
    explicit LocalService(std::filesystem::path folder);
    ~LocalService();

    // Throws when the port is taken; 0 leaves the choice to the system, which after a Stop gives the same
    // again. The data is opened on a thread of the service: nobody waits for it.
    void Start(int port = 0);
    void Stop();

    std::string Url() const;
    // The shipped settings with which a game uses this service.
    std::map<std::string, std::string> GameSettings() const;

    void SetFault(ServiceFault fault, double slowSeconds = 3);
    // The service's clock is the game's device clock and this many seconds: the time machine of every feature
    // that waits for a date.
    void SetAhead(double seconds);
    // "gradual", in which one new thing arrives at a time, or "everything" from level 1. It is kept.
    void SetConfiguration(const std::string& name);

    // The database past all checks: what an operator's console would do. Paths are like "UserInfo/abc".
    Engine::Value Read(const std::string& path);
    void Write(const std::string& path, const Engine::Value& value);
    // The last analytics rows, oldest first.
    Engine::ValueList ReadLog(int count);

private:
    class Server;
    std::unique_ptr<Server> server;
};

}  // namespace Cloud
