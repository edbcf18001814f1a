#pragma once

#include <memory>
#include <type_traits>

#include "engine/basics/guard.h"

namespace Engine {

// Anything the scene owns. It dies at once when it is destroyed; its memory stays until the end of the frame,
// so a method that destroys its own object can still return.
class Object {
public:
    virtual ~Object() { *alive = false; }
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    bool Alive() const { return *alive; }

protected:
    Object() = default;
    void Die() { *alive = false; }

private:
    template <class T>
    friend class Handle;
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};

// How code keeps an object that somebody else may destroy: tests false as soon as it is gone, and throws
// ObjectDestroyed when used all the same.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* object) : object(object), alive(object ? object->alive : nullptr) {}
    Handle(T& object) : Handle(&object) {}
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Handle(const Handle<U>& other)
        : object(other.object), alive(other.alive) {}

    explicit operator bool() const { return alive && *alive; }
    T* Get() const { return *this ? object : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!*this) throw ObjectDestroyed();
        return *object;
    }
    // True also for a handle that once pointed somewhere, unlike a handle that was never set.
    bool WasSet() const { return object != nullptr; }

    friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Handle& a, const T* b) { return a.Get() == b; }

private:
    template <class U>
    friend class Handle;
    T* object = nullptr;
    std::shared_ptr<bool> alive;
};

// For template fields that may stay empty.
template <class T>
class OptionalHandle : public Handle<T> {
public:
    using Handle<T>::Handle;
    OptionalHandle(const Handle<T>& handle) : Handle<T>(handle) {}
};

}  // namespace Engine
