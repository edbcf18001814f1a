#pragma once

namespace Pellam {

// Base of every manager that exists once and has no place in the scene. It is created on first use, from any
// thread, and lives until the program ends. Its constructor must not ask for other managers.
template <class T>
class SingleInstanceBase {
public:
    SingleInstanceBase(const SingleInstanceBase&) = delete;
    SingleInstanceBase& operator=(const SingleInstanceBase&) = delete;

    static T& Instance() {
        static T* const instance = new T;  // never destroyed: others may still use it while the program ends
        return *instance;
    }

protected:
    SingleInstanceBase() = default;
    ~SingleInstanceBase() = default;
};

}  // namespace Pellam
