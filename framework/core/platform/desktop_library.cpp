/*
 * Registers, under the phone library's class and member names, the functions that answer on the
 * desktop. Fixed answers are settled once at registration, while sharing and the advertising id do
 * their work at each call. Stored types must match what callers ask for, because the bridge
 * unpacks answers with any_cast.
 */
#include "framework/core/platform/desktop_library.h"

#include "engine/platform/device.h"
#include "engine/platform/open_url.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/platform/external_bridge.h"

namespace Pellam {
namespace {

// Argument 0 is the activity, so the title is 1 and the text 2. Encoding keeps an & in either from
// splitting the link.
std::any Share(const Args& args) {
    OpenUrl("mailto:?subject=" + PercentEncode(Arg<std::string>(args, 1)) +
            "&body=" + PercentEncode(Arg<std::string>(args, 2)));
    return {};
}

template <class T>
ExternalBridge::Function Always(T answer) {
    return [answer](const Args&) { return answer; };
}

}  // namespace

void ProvideDesktopLibrary(ExternalBridge& bridge) {
    const std::string adUtil = "ziv.ev.izavorezorarer.AdUtil";
    bridge.Provide(adUtil, "getInstance", Always(ExternalObject{adUtil}));
    bridge.Provide(adUtil, "getAdvertisingId", [](const Args&) { return Device::AdvertisingId(); });

    const std::string commonUtil = "ziv.ev.izavorezorarer.CommonUtil";
    // Read once, here: a later change of the setting wouldn't show.
    bridge.Provide(commonUtil, "getAppChannel", Always(ShippedSetting("channel")));
    bridge.Provide(commonUtil, "hasInstall", Always(false));
    bridge.Provide(commonUtil, "shareText", Share);
    // Nothing here needs a network by itself; the setting shows how the game plays without one.
    bridge.Provide(commonUtil, "checkNetworkAvailable", Always(ShippedSetting("offline").empty()));

    const std::string installUtil = "ziv.ev.izavorezorarer.InstallUtil";
    bridge.Provide(installUtil, "getInstance", Always(ExternalObject{installUtil}));
    bridge.Provide(installUtil, "initial", Always(std::any()));
    // A std::string, not a bare literal: any_cast<std::string> would throw on a stored const
    // char*.
    bridge.Provide(installUtil, "getInstallReferrer", Always(std::string("desktop")));

    const std::string gamePlay = "ziv.ev.izavorezorarer.GamePlay";
    bridge.Provide(gamePlay, "renewLeaderboard", Always(false));
    bridge.Provide(gamePlay, "showLeaderboard",
                   Always(std::string("There is no leaderboard on the desktop")));
}

}  // namespace Pellam
