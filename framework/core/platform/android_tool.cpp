/*
 * Turns each call into a look-up by class and member name on the bridge and hands back the typed
 * answer. Members of CommonUtil are called directly; the other two classes first give out an
 * instance, whose ClassName then decides where the next call goes. Nothing is caught here, so a
 * name the bridge doesn't know throws to the caller.
 */
#include "framework/core/platform/android_tool.h"

namespace Pellam::Android {
namespace {

constexpr const char* CommonUtil = "ziv.ev.izavorezorarer.CommonUtil";

const ExternalBridge& Bridge() {
    return ExternalBridge::Instance();
}

}  // namespace

std::string AndroidTool::GetAdvertisingID() {
    const auto util = Bridge().CallStatic<ExternalObject>("ziv.ev.izavorezorarer.AdUtil", "getInstance");
    return Bridge().Call<std::string>(util, "getAdvertisingId");
}

std::string AndroidTool::GetAppChannel() {
    return Bridge().CallStatic<std::string>(CommonUtil, "getAppChannel", GetCurrentActivity());
}

bool AndroidTool::HasInstall(const std::string& packageName) {
    return Bridge().CallStatic<bool>(CommonUtil, "hasInstall", GetCurrentActivity(), packageName);
}

std::string AndroidTool::GetInstallReferrer() {
    const auto util = Bridge().CallStatic<ExternalObject>("ziv.ev.izavorezorarer.InstallUtil", "getInstance");
    // Runs before the referrer is read, each time anew, and its answer is dropped.
    Bridge().Call(util, "initial", GetCurrentActivity());
    return Bridge().Call<std::string>(util, "getInstallReferrer");
}

void AndroidTool::Share(const std::string& title, const std::string& msg) {
    Bridge().CallStatic(CommonUtil, "shareText", GetCurrentActivity(), title, msg);
}

bool AndroidTool::CheckNetworkAvailable() {
    return Bridge().CallStatic<bool>(CommonUtil, "checkNetworkAvailable", GetCurrentActivity());
}

}  // namespace Pellam::Android
