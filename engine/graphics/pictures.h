#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/graphics/sprite.h"

namespace Engine {

// The game's pictures, by path without extension: "Images/Common/star". They live as long as the program;
// their pixels are loaded when first drawn.
class Pictures {
public:
    // The folder that the build packed them into. Throws std::runtime_error when there are none.
    static void Open(const std::filesystem::path& folder);

    // None if there is no such picture; Get also says so in the log, once a name.
    static const Sprite* Get(const std::string& path);
    static const Sprite* Find(const std::string& path);
    // Everything below a folder, by name.
    static std::vector<const Sprite*> InFolder(const std::string& folder);

    // Starts reading in the background what every game shows; wanted when a window will soon open.
    static void ReadAhead();

    // For a picture that will be drawn soon: a large one takes several frames' time to load.
    static void Prepare(const Sprite* sprite);

    // Frees the memory of a large picture until it is drawn again. Small ones share theirs and stay.
    static void Release(const Sprite* sprite);
};

}  // namespace Engine
