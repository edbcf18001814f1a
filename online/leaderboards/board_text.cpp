/*
 * Makes a name fit for display in one pass over its UTF-8 bytes, replacing some and counting
 * letters at the first byte of each character.
 */
#include "online/leaderboards/board_text.h"

namespace Game {

std::string ShownName(const std::string& name, size_t most) {
    constexpr unsigned char followsFrom = 0x80, leadsFrom = 0xC0, leadsPairFrom = 0xF0;
    std::string shown;
    size_t letters = 0;
    for (const char byte : name) {
        const auto code = static_cast<unsigned char>(byte);
        const bool follows = code >= followsFrom && code < leadsFrom;
        // With most at 3, "ab" and an emoji count 1, 2, 4: the result is "ab", never half a
        // character.
        if (!follows && (letters += code >= leadsPairFrom ? 2 : 1) > most) break;
        if (code < ' ' || code == 0x7F)
            shown += ' ';
        else if (byte == '<')
            shown += "‹";
        else
            shown += byte;
    }
    return shown;
}

}  // namespace Game
