/*
 * Holds the fields of a push message and can write them as one line of text.
 */
#pragma once

#include <optional>

#include "framework/core/extension_helper.h"

namespace Pellam {

// A push message.
struct FCMsg {
    std::string MessageType, Id, From, Title, Content;
    // Unset and empty differ: an empty map still adds `,Data:` to the text.
    std::optional<TextMap> Data{};

    std::string ToString() const {
        return Fmt("MessageType:{0},Id:{1},Title:{2},Content:{3},From:{4}", MessageType, Id, Title, Content,
                   From) +
               (Data ? ",Data:" + ExtensionHelper::ToStr(*Data) : "");
    }
};

}  // namespace Pellam
