/*
 * Starts routines on the component itself or on the global host, and chains or delays them.
 */
#include "framework/core/behaviour/base_behaviour.h"

namespace Pellam {

COMPONENT(BaseBehaviour)

namespace {

// Taken by value, so that function and data live in the routine while it waits.
Routine Delayed(BaseBehaviour::ExcuteFun function, float seconds, Args data) {
    co_await Seconds(seconds);
    function(data);
}

}  // namespace

RoutineHandle BaseBehaviour::StartCoroutine(Routine routine, bool runOnGlobal) {
    // No host means the global one; the component is passed as the second argument in both cases.
    return Routines::Start(std::move(routine), runOnGlobal || !IsActive() ? nullptr : this, this);
}

void BaseBehaviour::DelayExcuteFun(ExcuteFun function, float delayTime, bool runOnGlobal, Args data) {
    StartCoroutine(Delayed(std::move(function), delayTime, std::move(data)), runOnGlobal);
}

Routine BaseBehaviour::WaitFor(std::vector<RoutineHandle> routines) {
    co_await AllEnded(std::move(routines));
}

Routine BaseBehaviour::RunInTurn(std::vector<Routine> routines, bool runOnGlobal) {
    // The next routine is started only when the one before has ended.
    for (Routine& routine : routines) co_await StartCoroutine(std::move(routine), runOnGlobal);
}

}  // namespace Pellam
