#pragma once

#include "engine/basics/console.h"
#include "engine/basics/fmt.h"
#include "engine/scene/scene.h"
#include "framework/core/behaviour/base_behaviour.h"

namespace Pellam {

// Base of the components that stand once in the scene: T derives from SingletonComponent<T>. It registers
// itself when it is created; a subclass with an Init of its own calls this one first.
template <class T>
class SingletonComponent : public BaseBehaviour {
public:
    // The registered one, else the first active one in the scene, else none.
    static T* Instance() {
        if (!instance) instance = Scene::Current().FindFirst<T>();
        if (!instance)
            Console::Warning(
                Fmt("[SingletonComponent] Returning null instance for component of type {0}.", T::TypeName));
        return instance.Get();
    }
    static bool Exists() { return static_cast<bool>(instance); }

protected:
    void Init() override { SetInstance(); }

    bool SetInstance() {
        T* own = GetNode().Get<T>();
        if (instance && instance != own) {
            Console::Warning(Fmt("[SingletonComponent] Instance already set for type {0}", T::TypeName));
            return false;
        }
        instance = own;
        return true;
    }

private:
    static inline Handle<T> instance;
};

}  // namespace Pellam
