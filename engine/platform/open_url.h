#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

// Shows a page in the player's browser or starts a mail. Only http, https and mailto addresses, which may
// come from outside; answers whether the address was passed on.
bool OpenUrl(const std::string& url);

// In the desktop's file manager.
bool ShowFolder(const std::filesystem::path& folder);

// For tests and headless play.
using UrlOpener = std::function<bool(const std::string& url)>;
void UseUrlOpener(UrlOpener opener);

// Makes any text safe as one part of an address.
std::string PercentEncode(std::string_view text);

}  // namespace Engine
