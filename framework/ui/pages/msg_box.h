#pragma once

#include <string>

namespace Pellam {

// Short messages to the player, from anywhere.
class MsgBox {
public:
    static void Toast(const std::string& msg);
    static void LocalizationToast(const std::string& tag);
};

}  // namespace Pellam
