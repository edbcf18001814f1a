/*
 * Hands addresses to one replaceable opener, by default SDL's. OpenUrl lets through three kinds of
 * address, while ShowFolder builds a file address itself and goes to the opener directly, since
 * OpenUrl would refuse it.
 */
#include "engine/platform/open_url.h"

#include <SDL2/SDL_misc.h>

#include <algorithm>
#include <array>

#include "engine/basics/console.h"

namespace Engine {
namespace {

UrlOpener& Opener() {
    // SDL starts the desktop's opener with the address as an argument, without a shell.
    static UrlOpener opener = [](const std::string& url) { return SDL_OpenURL(url.c_str()) == 0; };
    return opener;
}

}  // namespace

bool OpenUrl(const std::string& url) {
    const auto startsUrl = [&url](std::string_view scheme) { return url.starts_with(scheme); };
    if (std::ranges::none_of(std::array{"http://", "https://", "mailto:"}, startsUrl)) {
        Console::Warning("Not opened, no web or mail address: " + url);
        return false;
    }
    return Opener()(url);
}

bool ShowFolder(const std::filesystem::path& folder) {
    std::string url = "file://";
    for (const auto& part : std::filesystem::absolute(folder).relative_path())
        url += "/" + PercentEncode(part.string());
    return Opener()(url);
}

void UseUrlOpener(UrlOpener opener) {
    Opener() = std::move(opener);
}

std::string PercentEncode(std::string_view text) {
    static constexpr std::string_view plain =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (const char c : text) {
        // A char may be negative, and the shift would then give a negative index into digits.
        const auto byte = static_cast<unsigned char>(c);
        if (plain.find(c) != plain.npos) {
            encoded += c;
        } else {
            // The upper and the lower four bits make one digit each: the byte 0xC3 becomes "%C3".
            // Text in UTF-8 is thus encoded byte by byte.
            encoded += {'%', digits[byte >> 4], digits[byte & 15]};
        }
    }
    return encoded;
}

}  // namespace Engine
