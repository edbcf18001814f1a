#pragma once

#include "engine/basics/args.h"
#include "engine/motion/routine.h"
#include "engine/scene/node.h"
#include "framework/core/common.h"

namespace Pellam {

// Base of nearly every component of the game: one hook at its creation, and routines that go on elsewhere
// when the component's own node is not active.
class BaseBehaviour : public Component {
public:
    using ExcuteFun = std::function<void(const Args& data)>;

    // On the global host it outlives the node's deactivation, but never this component.
    RoutineHandle StartCoroutine(Routine routine, bool runOnGlobal = false);
    void StopCoroutine(const RoutineHandle& routine) { routine.Stop(); }
    void DelayExcuteFun(ExcuteFun function, float delayTime = 0, bool runOnGlobal = true, Args data = {});
    // Side by side; ends when the last has ended, in whatever way.
    template <class... R>
    RoutineHandle WaitAll(bool runOnGlobal, R... routines) {
        return StartCoroutine(WaitFor({StartCoroutine(std::move(routines), runOnGlobal)...}), runOnGlobal);
    }
    // One after the other.
    template <class... R>
    RoutineHandle ExecuteAll(bool runOnGlobal, R... routines) {
        std::vector<Routine> list;
        (list.push_back(std::move(routines)), ...);
        return StartCoroutine(RunInTurn(std::move(list), runOnGlobal), runOnGlobal);
    }

protected:
    virtual void Init() {}
    void OnCreate() override { Init(); }

private:
    static Routine WaitFor(std::vector<RoutineHandle> routines);
    Routine RunInTurn(std::vector<Routine> routines, bool runOnGlobal);
    TEMPLATE_FIELDS(BaseBehaviour, Component)
};

}  // namespace Pellam
