/*
 * Fills GameContext with what is known about the device, the app and the screen, fits the layout
 * to the safe area and asks for the IP address. The context is logged after FitLayout, because
 * that sets the notch, area and background values. The address arrives through a callback, so code
 * that runs after InitialGameContext can't count on it being there.
 */
#include <algorithm>

#include "engine/layout/fitters.h"
#include "engine/platform/device.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_outside.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/shell/boot/device_name.h"
#include "game/shell/boot/ui_controller.h"

namespace Game {

namespace {
constexpr auto LogTag = "UIController";
// Counts the first request too: after failures 0 and 1 another one follows, the third failure is
// the last.
constexpr int MostIPRequests = 3;
}  // namespace

void UIController::InitialGameContext() {
    GameContext::EnvironmentInfo = {.DeviceId = Device::Id(),
                                    .DeviceName = CleanDeviceName(Device::Name()),
                                    .DeviceType = Device::Model(),
                                    .OS = Device::OperatingSystem(),
                                    .Language = Device::Language()};
    Log::Info(LogTag, "【设备信息】" + GameContext::EnvironmentInfo.ToString());
    GameContext::PackageName = ConfigHelper::PackageName;
    GameContext::AppName = ConfigHelper::AppName;
    GameContext::AppVersion = GAME_VERSION;
    GameContext::ScreenWidth = ScreenSize.x;
    GameContext::ScreenHeight = ScreenSize.y;
    GameContext::DPI = Device::dpi;
    GameContext::Orientation = static_cast<ScreenOrientation>(Device::orientation);
    FitLayout();
    Log::Info(LogTag, GameContext::ToStr());
    AskForIP(0);
}

// Keeps the pages clear of what covers the screen's edges, and the background over all of it.
void UIController::FitLayout() {
    const Rect safe = Device::safeArea;
    // On a screen 2400 high with a safe area that starts at 60 and is 2240 high, the top strip is
    // 100 and the bottom strip 60.
    const float top = ScreenSize.y - safe.height - safe.y, bottom = safe.y;
    GameContext::IsNotchScreen = top + bottom > 0;
    GameContext::TopNotchHeight = top;
    GameContext::BottomNotchHeight = bottom;
    if (GameContext::IsNotchScreen)
        Log::Info(LogTag, "是否适配刘海屏:{0}, 适配上刘海: {1}, 适配下刘海: {2}", true, top > 0, bottom > 0);
    // Added to the present offsets, so a second call would move the edges in again.
    rootTransform->SetOffsets(rootTransform->OffsetMin() + Vec2{0, bottom},
                              rootTransform->OffsetMax() - Vec2{0, top});
    // Must be read after the offsets are set, so that the game area leaves out the strips at the
    // top and bottom.
    const Vec2 area = rootTransform->Size();
    GameContext::GameAreaWidth = area.x;
    GameContext::GameAreaHeight = area.y;

    Node& background = backgroundImage->GetNode();
    // The scaler sits on the parent of the background and is made if there is none; its reference
    // resolution feeds the scales below.
    CanvasScaler& scaler = background.Parent()->GetOrAdd<CanvasScaler>();
    GameContext::ReferenceResolutionX = scaler.referenceResolution.x;
    GameContext::ReferenceResolutionY = scaler.referenceResolution.y;
    const Vec2 picture = backgroundImage->GetSprite()->size;
    GameContext::BkgWidth = picture.x;
    GameContext::BkgHeight = picture.y;
    GameContext::XScale = safe.width / scaler.referenceResolution.x;
    GameContext::YScale = safe.height / scaler.referenceResolution.y;

    const float screenRatio = area.x / area.y, pictureRatio = picture.x / picture.y;
    // A picture of 1080 by 1920 has a ratio of 0.5625. Over an area of 1080 by 2160, with 0.5, it
    // is the wider one, so the height decides and the sides are cut.
    const bool wider = pictureRatio > screenRatio;
    Log::Info(LogTag, "预设宽高比:{0},屏幕宽高比:{1},背景图宽高比:{2}",
              scaler.referenceResolution.x / scaler.referenceResolution.y, screenRatio, pictureRatio);
    Log::Info(LogTag, wider ? "按高裁剪" : "按宽裁剪");
    GameContext::AspectRatio = pictureRatio;
    GameContext::AspectMode =
        wider ? Pellam::AspectMode::HeightControlsWidth : Pellam::AspectMode::WidthControlsHeight;
    scaler.match = wider ? 1 : 0;
    // One of the two quotients is at least 1, so the background is never made smaller. With 0.5625
    // and 0.5 the scale is 1.125.
    background.SetLocalScale(std::max(pictureRatio / screenRatio, screenRatio / pictureRatio));
    background.Stretch();
}

void UIController::AskForIP(int failures) {
    CommHelper::GetIP([this, failures](bool success, const std::string& ip, const std::string& countryCode) {
        if (success) {
            Log::Info(LogTag, "IP:" + ip + ",国家:" + countryCode);
            GameContext::IP = ip;
            // An answer without a country leaves the player's stored one as it is.
            if (!countryCode.empty()) UserInfo::Instance().CountryCode = countryCode;
        } else if (failures + 1 < MostIPRequests) {
            Log::Info(LogTag, "第{0}次重试获取IP ...", failures + 1);
            // The number of failures travels in the capture, so no field has to be reset between
            // requests.
            AskForIP(failures + 1);
        } else {
            Log::Info(LogTag, "获取IP失败");
        }
    });
}

}  // namespace Game
