/*
 * Cuts a text into pages that fit, without tearing its pieces apart. Pieces splits it into
 * characters or words, and CutIntoPages looks for the longest run of pieces that `fits` accepts,
 * page after page. What fits is left entirely to the caller. An empty text gives no pages.
 */
#include "game/story/progress/book_pages.h"

#include "engine/basics/numbers.h"
#include "engine/basics/utf8.h"

namespace Game {

using namespace Engine;

namespace {

// What may not begin a page.
bool ClosesSomething(char32_t character) {
    return std::u32string_view(U"，。！？、；：”’）」』》…ー").find(character) != std::u32string_view::npos;
}

std::vector<std::string> Characters(std::string_view line) {
    std::vector<std::string> characters;
    while (!line.empty()) {
        const char32_t character = TakeCodePoint(line);
        // A closing mark joins the piece before it: "好。吗" becomes "好。" and "吗". At the start of a
        // line there is none to join, so it opens a piece.
        if (characters.empty() || !ClosesSomething(character)) characters.emplace_back();
        AppendCodePoint(characters.back(), character);
    }
    return characters;
}

// Each with the space that follows it.
std::vector<std::string> Words(std::string_view line) {
    std::vector<std::string> words;
    while (!line.empty()) {
        const size_t space = line.find(' ');
        // "a bc" becomes "a " and "bc"; the last word has no space to take along.
        const size_t length = space == line.npos ? line.size() : space + 1;
        words.emplace_back(line.substr(0, length));
        line.remove_prefix(length);
    }
    return words;
}

// In pieces that stay whole; a blank line follows every paragraph.
std::vector<std::string> Pieces(std::string_view text, bool betweenCharacters) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        const size_t end = std::min(text.find('\n'), text.size());
        for (std::string& piece :
             betweenCharacters ? Characters(text.substr(0, end)) : Words(text.substr(0, end)))
            pieces.push_back(std::move(piece));
        text.remove_prefix(std::min(end + 1, text.size()));
        // The break hangs on the piece before it, so it never opens a page. Line feeds before the
        // first piece are dropped, and one at the very end adds no break.
        if (!text.empty() && !pieces.empty()) pieces.back() += "\n\n";
    }
    return pieces;
}

}  // namespace

std::vector<std::string> CutIntoPages(const std::string& text, bool betweenCharacters,
                                      const std::function<bool(const std::string&)>& fits) {
    const std::vector<std::string> pieces = Pieces(text, betweenCharacters);
    const auto join = [&pieces](size_t from, size_t to) {
        std::string page;
        for (; from < to; ++from) page += pieces[from];
        // Trimmed, so spaces and breaks at the edge of a page take no room.
        return std::string(Trim(page));
    };
    std::vector<std::string> pages;
    for (size_t from = 0; from < pieces.size();) {
        // Halves the range between an end that fits and one that doesn't. With 10 pieces of which
        // 6 fit, it tries 6, 8 and 7 and takes 6. The first piece is taken unasked, so even one
        // that is too big gets a page and the loop moves on. `fits` must accept every shorter
        // beginning of a text that it accepts.
        size_t fitting = from + 1, tooMany = pieces.size() + 1;
        while (tooMany - fitting > 1) {
            const size_t middle = (fitting + tooMany) / 2;
            (fits(join(from, middle)) ? fitting : tooMany) = middle;
        }
        pages.push_back(join(from, fitting));
        from = fitting;
    }
    return pages;
}

}  // namespace Game
