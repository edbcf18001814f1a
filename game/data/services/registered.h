#pragma once

// Managers of the floors above, as far as those below call them. Until the real one derives from its
// interface and calls Use when the game starts, the interface itself answers: nothing has started, nothing is
// there.
namespace Game {

template <class Interface>
class Registered {
public:
    virtual ~Registered() = default;
    static Interface& Current() { return *Place(); }
    static void Use(Interface& real) { Place() = &real; }

private:
    static Interface*& Place() {
        static Interface inert;
        static Interface* current = &inert;
        return current;
    }
};

}  // namespace Game
