/*
 * Splits source lines into words and reads names, numbers and settings from them, with errors that
 * name the place. ForEachLine builds a TextLine for each line and hands it to the callback, which
 * takes words from the left. Word, Number and Settings go through Peek, so running out of words
 * ends in Fail, which throws.
 */
#include "tools/sounds/text_line.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace Sounds {
namespace {

bool ParseNumber(const std::string& word, double& value) {
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The whole word must be used up, so "0.5s" is no number.
    return error == std::errc() && end == word.data() + word.size();
}

}  // namespace

TextLine::TextLine(std::string place, const std::string& text) : place(std::move(place)) {
    std::istringstream in(text);
    // Only a "#" standing alone starts a comment; the one in "f#4" stays.
    for (std::string word; in >> word && word != "#";) words.push_back(word);
}

const std::string& TextLine::Peek() const {
    if (Empty()) Fail("something is missing at the end");
    return words[next];
}

std::string TextLine::Word() {
    const std::string& word = Peek();
    ++next;
    return word;
}

double TextLine::Number() {
    double value;
    // The word is taken only after it has parsed, so the message can still quote it.
    if (!ParseNumber(Peek(), value)) Fail("'" + Peek() + "' should be a number");
    ++next;
    return value;
}

void TextLine::Settings(std::initializer_list<Setting> settings) {
    // Settings use up the rest of the line, in any order; a repeated name keeps its last value.
    while (!Empty()) {
        const std::string name = Word();
        const auto setting =
            std::find_if(settings.begin(), settings.end(), [&](auto& one) { return name == one.name; });
        if (setting == settings.end()) Fail("'" + name + "' means nothing here");
        *setting->value = Number();
    }
}

void TextLine::Fail(const std::string& reason) const {
    throw std::runtime_error(place + ": " + reason);
}

void ForEachLine(const std::filesystem::path& file,
                 const std::function<void(TextLine&, const std::string&)>& read) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error(file.string() + ": cannot be read");
    int number = 0;
    for (std::string text; std::getline(in, text);) {
        // Blank lines are counted before they are skipped, so the numbers match the file.
        TextLine line(file.string() + ":" + std::to_string(++number), text);
        if (!line.Empty()) read(line, text + "\n");
    }
}

double Pitch(const std::string& word) {
    // The position of a letter is its semitone above c: d is 2, f is 5, a is 9. The blanks stand
    // for the black keys and are refused as letters below.
    static const std::string Letters = "c d ef g a b";
    if (word.size() < 2 || word.size() > 3) return 0;
    const size_t letter = Letters.find(word[0]);
    const bool sharp = word.size() == 3 && word[1] == '#', flat = word.size() == 3 && word[1] == 'b';
    const int octave = word.back() - '0';
    if (letter == std::string::npos || word[0] == ' ' || octave < 0 || octave > 9) return 0;
    if (word.size() == 3 && !sharp && !flat) return 0;
    // "f#4" gives 5 + 1 - 9 = -3 semitones from a4, so 440 * 2^(-3/12), about 370 hertz.
    return 440 * std::exp2((static_cast<int>(letter) + sharp - flat - 9) / 12.0 + octave - 4);
}

}  // namespace Sounds
