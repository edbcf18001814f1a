#pragma once

#include "framework/core/extension_helper.h"
#include "game/cards/card_numbers.h"

namespace Game {

// Lists for the log, which become text only when they are written.
template <class List>
struct Joined {
    const List& list;
    const char* separator;
    std::string ToString() const { return Pellam::ExtensionHelper::ToStr(list, separator); }
};

struct CardTexts {
    const std::vector<int>& numbers;
    std::string ToString() const {
        std::vector<std::string> texts;
        for (const int number : numbers) texts.push_back(CardNumbers::CardNumberToStr(number));
        return Pellam::ExtensionHelper::ToStr(texts, ";");
    }
};

}  // namespace Game
