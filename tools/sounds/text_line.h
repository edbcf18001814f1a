#pragma once

#include <filesystem>
#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

namespace Sounds {

// One line of a source: words that are taken from left to right, and settings like "gain 0.5" at its end.
class TextLine {
public:
    TextLine(std::string place, const std::string& text);

    bool Empty() const { return next == words.size(); }
    const std::string& Peek() const;
    std::string Word();
    double Number();

    struct Setting {
        const char* name;
        double* value;
    };
    void Settings(std::initializer_list<Setting> settings);

    [[noreturn]] void Fail(const std::string& reason) const;

private:
    std::string place;
    std::vector<std::string> words;
    size_t next = 0;
};

void ForEachLine(const std::filesystem::path& file,
                 const std::function<void(TextLine&, const std::string&)>& read);

// "f#4" in hertz; 0 when the word is no note.
double Pitch(const std::string& word);

}  // namespace Sounds
