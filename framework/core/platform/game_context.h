#pragma once

#include <atomic>
#include <string>

#include "framework/core/common.h"

namespace Pellam {

NAMED_ENUM(CanvasRenderMode, ScreenSpaceOverlay, ScreenSpaceCamera, WorldSpace)
NAMED_ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight,
           AutoRotation)
NAMED_ENUM(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

// What is known of the device.
struct EnvironmentEntity {
    std::string DeviceId;
    std::string DeviceName;
    std::string DeviceType;
    std::string OS;
    std::string Language;

    // 13 of "Android OS 13 / API-33".
    std::string OSVersion() const;
    std::string ToString() const;
};

// What every part of the game may read without set-up of its own: metrics of the screen, data of application
// and device, and the accurate clock, which is the game's only wall clock.
class GameContext {
public:
    // Written once while the user interface starts.
    inline static CanvasRenderMode RenderMode = CanvasRenderMode::ScreenSpaceCamera;
    inline static ScreenOrientation Orientation = ScreenOrientation::Unknown;
    inline static float ReferenceResolutionX = 1080;
    inline static float ReferenceResolutionY = 1920;
    inline static float BkgWidth = 0;
    inline static float BkgHeight = 0;
    inline static float ScreenWidth = 1080;
    inline static float ScreenHeight = 1920;
    inline static float GameAreaWidth = 1080;
    inline static float GameAreaHeight = 1920;
    inline static bool IsNotchScreen = false;
    inline static float TopNotchHeight = 0;
    inline static float BottomNotchHeight = 0;
    inline static Pellam::AspectMode AspectMode = Pellam::AspectMode::WidthControlsHeight;
    inline static float AspectRatio = 1080.0f / 1920;
    inline static float XScale = 1;
    inline static float YScale = 1;
    inline static float DPI = 0;
    inline static std::string AppVersion;
    inline static std::string AppName;
    inline static std::string PackageName;
    inline static EnvironmentEntity EnvironmentInfo;

    inline static std::string IP;  // main thread only, empty until the look-up answers
    inline static std::string MacAddress;
    inline static std::atomic<bool> IsPlaying =
        true;  // false once the game quits: nobody starts anything new
    inline static std::atomic<bool> KnowInternetTime = false;

    static bool IsPortrait();
    static bool IsHigherScreen();
    static float ScreentHeightByDP();
    static bool IsIpad() { return false; }

    // The time set last plus the real time since then; turning the device's clock changes nothing.
    static DateTime Now();
    static DateTime Today() { return Now().Date(); }
    static DateTime UtcNow() { return Now().ToUniversal(); }
    static DateTime UtcToday() { return UtcNow().Date(); }
    static void SetLocalAccurateTime(DateTime time);
    // A stored moment can lie as many hours ahead as its feature looks, and half a day for whoever has flown
    // west. Beyond that, the clock that wrote it was wrong.
    static bool IsTooFarAhead(DateTime stored, double hours = 0);
    // A later day than that of a stored moment. One that comes twice, for whoever has flown west, is the
    // same.
    static bool IsNewDay(DateTime since) { return Today() > since.Date() || IsTooFarAhead(since); }
    // How long ago a stored moment was: ages, if a wrong clock wrote it.
    static TimeSpan Since(DateTime stored);

    static std::string ToStr();
};

}  // namespace Pellam
