/*
 * Keeps one start-up progress value and tells the views registered by id about each step. The
 * value changes before Tell runs, so a view that asks for it during the call sees the new one.
 */
#include "framework/ui/widgets/loader_helper.h"

#include <algorithm>

#include "engine/basics/guard.h"

namespace Pellam {
namespace {

OrderedMap<std::string, ILoadProgress*> listeners;

template <class F>
void Tell(F tell) {
    // A view may unregister itself while it is told, as LoaderProgress does in LoadCompleted, so
    // the loop walks a copy and skips ids that are gone.
    const auto copy = listeners;
    for (const auto& [id, view] : copy)
        if (listeners.contains(id)) Guard("LoaderHelper", [&, view = view] { tell(*view); });
}

}  // namespace

void LoaderHelper::Register(const std::string& id, ILoadProgress* loadProgress) {
    if (!id.empty() && loadProgress) listeners[id] = loadProgress;
}

void LoaderHelper::UnRegister(const std::string& id) {
    listeners.erase(id);
}

void LoaderHelper::RenewProgress(float progress) {
    // At 0.5, a report of 0.3 gives 0.55 and one of 0.8 gives 0.8; nothing passes 1.
    currentProgress = std::min(1.f, progress > currentProgress ? progress : currentProgress + 0.05f);
    Tell([](ILoadProgress& view) { view.RenewProgress(currentProgress); });
}

void LoaderHelper::RenewProgress() {
    currentProgress = std::min(1.f, currentProgress + 0.1f);
    Tell([](ILoadProgress& view) { view.RenewProgress(currentProgress); });
}

void LoaderHelper::LoadCompleted() {
    currentProgress = 1;
    Tell([](ILoadProgress& view) { view.LoadCompleted(); });
}

void LoaderHelper::BeginLoad() {
    currentProgress = 0;
    Tell([](ILoadProgress& view) { view.BeginLoad(); });
}

void LoaderHelper::HideProgress(bool isHide) {
    Tell([isHide](ILoadProgress& view) { view.HideProgress(isHide); });
}

}  // namespace Pellam
