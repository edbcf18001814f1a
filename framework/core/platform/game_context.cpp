/*
 * Works out the shared context's clock, its screen checks and its text forms. The clock adds the
 * real seconds gone by to the time last set, and Since() and IsTooFarAhead() judge stored moments
 * against it. Until a time is set, it counts from the device time at its first use.
 */
#include "framework/core/platform/game_context.h"

#include <cmath>
#include <mutex>
#include <sstream>

#include "engine/basics/clock.h"

namespace Pellam {

namespace {

// The accurate clock's last setting, and what the counter of real time said then.
class Anchor {
public:
    void Set(DateTime newTime) {
        // Time and counter change under one lock, or a reader could add the seconds since the old
        // setting to the new time.
        std::lock_guard guard(lock);
        time = newTime.WithKind(DateTimeKind::Local);
        setAt = Clock::Current().RealSeconds();
    }

    DateTime Now() const {
        std::lock_guard guard(lock);
        try {
            // Set to 10:00:00 with the counter at 50, this gives 10:01:40 when the counter reads
            // 150.
            return time.AddSeconds(Clock::Current().RealSeconds() - setAt);
        } catch (const std::exception&) {
            return Clock::Current().DeviceTime();
        }
    }

private:
    mutable std::mutex lock;
    DateTime time = Clock::Current().DeviceTime();
    double setAt = Clock::Current().RealSeconds();
};

Anchor& ClockAnchor() {
    static Anchor anchor;
    return anchor;
}

}  // namespace

std::string EnvironmentEntity::OSVersion() const {
    const auto slash = OS.find('/');
    if (slash == std::string::npos || slash < 2) return {};
    // In "Android OS 13 / API-33" the slash is at 14, so the first 13 characters stay and the last
    // word is "13".
    std::istringstream words(OS.substr(0, slash - 1));
    std::string last;
    while (words >> last) {
    }
    return last;
}

std::string EnvironmentEntity::ToString() const {
    return Fmt("DeviceId:{0},DeviceName:{1},DeviceType:{2},OS:{3},Language:{4}", DeviceId, DeviceName,
               DeviceType, OS, Language);
}

bool GameContext::IsPortrait() {
    return Orientation == ScreenOrientation::Portrait || Orientation == ScreenOrientation::PortraitUpsideDown;
}

bool GameContext::IsHigherScreen() {
    // A screen of 1080 by 2400 gives 2.22 against the default reference's 1.78 and counts as
    // higher; an equal shape doesn't.
    return ScreenHeight / ScreenWidth - ReferenceResolutionY / ReferenceResolutionX > 0;
}

float GameContext::ScreentHeightByDP() {
    return (ScreenHeight - 0.5f) * 160 / DPI;
}

DateTime GameContext::Now() {
    return ClockAnchor().Now();
}

void GameContext::SetLocalAccurateTime(DateTime time) {
    ClockAnchor().Set(time);
}

bool GameContext::IsTooFarAhead(DateTime stored, double hours) {
    constexpr double flownWest = 12;
    // With hours at 0, a moment 12 hours ahead is still accepted and one 13 hours ahead is too
    // far.
    return (stored - Now()).TotalHours() > hours + flownWest;
}

TimeSpan GameContext::Since(DateTime stored) {
    // A moment ahead but within the limit gives a negative span.
    return Now() - (IsTooFarAhead(stored) ? DateTime() : stored);
}

std::string GameContext::ToStr() {
    const std::string notch =
        IsNotchScreen ? Fmt("(Top:{0},Bottom:{1})", TopNotchHeight, BottomNotchHeight) : "";
    return Fmt(
        "RenderMode:{0},Orientation:{1}, ReferenceResolution:({2},{3}),Screen Size:({4},{5}),Game Area "
        "Size:({6},{7}),Bkg Size:({8},{9}),Notch Sceen:{10}{11},Scale:({12},{13}),Aspect Mode:{14},Aspect "
        "Ratio:{15},DPI:{16},App Version:{17},App Name:{18},Package Name:{19},{20}",
        RenderMode, Orientation, ReferenceResolutionX, ReferenceResolutionY, ScreenWidth, ScreenHeight,
        GameAreaWidth, GameAreaHeight, BkgWidth, BkgHeight, IsNotchScreen, notch, XScale, YScale, AspectMode,
        AspectRatio, DPI, AppVersion, AppName, PackageName, EnvironmentInfo);
}

}  // namespace Pellam
