#pragma once

#include <string>

#include "framework/core/common.h"

namespace Pellam {

// A view of how far the game has started.
class ILoadProgress {
public:
    virtual ~ILoadProgress() = default;
    virtual void BeginLoad() = 0;
    virtual void RenewProgress(float currentProgress) = 0;
    virtual void LoadCompleted() = 0;
    virtual void HideProgress(bool isHide) = 0;
};

// Tells the views how far the start has come, from 0 to 1.
class LoaderHelper {
public:
    static float CurrentProgress() { return currentProgress; }

    static void Register(const std::string& id, ILoadProgress* loadProgress);  // replaces one of that id
    static void UnRegister(const std::string& id);

    static void BeginLoad();
    // Always goes forward: a value that is already passed counts for a small step.
    static void RenewProgress(float progress);
    static void RenewProgress();
    static void LoadCompleted();
    static void HideProgress(bool isHide);

private:
    static inline float currentProgress = 0;
};

}  // namespace Pellam
