#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/basics/clock.h"
#include "engine/basics/random.h"
#include "engine/host/host.h"
#include "engine/scene/node.h"

// Plays the game without hands: finds nodes by name, touches, waits, looks. Time is stepped, so a minute
// passes in a moment and a run repeats exactly.
class Driver {
public:
    struct Failure {
        std::string reason;
    };

    Driver(Engine::SteppedClock& clock, Engine::Renderer::Options window);

    // Runs one line of a script and returns what it prints; throws Failure.
    std::string Execute(const std::string& line);
    bool Ended() const { return ended; }
    int ExitStatus() const { return killed ? 137 : 0; }

    // Commands that know the game: they take the rest of the line.
    void AddCommand(const std::string& name, std::function<std::string(const std::string&)> run) {
        commands[name] = std::move(run);
    }
    void Wait(double seconds);
    // Otherwise what the network does takes no time, and a run repeats exactly.
    void LetNetworkTakeTime(bool takesTime) { networkTakesTime = takesTime; }

private:
    Engine::Node& Visible(const std::string& path) const;
    Engine::Node* FindVisible(const std::string& path) const;
    void Tap(const std::string& target);
    void TapAt(Engine::Vec2 point);
    void Drag(const std::string& numbers);
    void Pinch(const std::string& numbers);
    void Wheel(const std::string& numbers);
    void WaitUntil(const std::string& arguments);
    void Expect(const std::string& arguments);
    std::string Tree(const std::string& path) const;
    void Shot(const std::string& file);
    std::string TakeLog();
    void Frame();

    Engine::SteppedClock& clock;
    Engine::Host host;
    std::map<std::string, std::function<std::string(const std::string&)>> commands;
    bool ended = false, killed = false, networkTakesTime = false;
};

// For one player, whose choices then don't depend on what the game draws. The run's seed decides.
inline Engine::Random OwnDice() {
    return Engine::Random(static_cast<uint64_t>(Engine::Dice().Between(1, 1 << 30)));
}
