#pragma once

#include <string>

#include "framework/core/platform/external_bridge.h"

namespace Pellam::Android {

// Calls into the makers' phone library. Its errors reach the caller.
class AndroidTool {
public:
    static ExternalObject GetCurrentActivity() { return {"Activity"}; }
    static std::string GetAdvertisingID();
    static std::string GetAppChannel();
    static bool HasInstall(const std::string& packageName);
    // Empty while it is not known.
    static std::string GetInstallReferrer();
    static void Share(const std::string& title, const std::string& msg);
    static bool CheckNetworkAvailable();

    template <class Result = void, class... T>
    static Result CallExternalAndroid(const std::string& methodname, T... args) {
        return ExternalBridge::Instance().Call<Result>(GetCurrentActivity(), methodname, std::move(args)...);
    }
};

}  // namespace Pellam::Android
