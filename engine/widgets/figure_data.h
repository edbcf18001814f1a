#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/graphics/sprite.h"
#include "engine/motion/ease.h"

namespace Engine {

// Names the file and the part.
struct FigureError : std::runtime_error {
    using runtime_error::runtime_error;
};

// How a part stands to the one it hangs on.
struct FigurePose {
    Vec2 position, scale{1, 1};
    float turn = 0;  // degrees
    Color tint;
    const Sprite* sprite = nullptr;

    static FigurePose Between(const FigurePose& a, const FigurePose& b, float t);
};

NAMED_ENUM(FigureProperty, x, y, turn, scale, scaleX, scaleY, alpha, tint, sprite)

struct FigureAnimation {
    struct Key {
        float time;
        Color value;  // a number stands in all its channels
        const Sprite* sprite;
        Ease ease;  // on the way to this key
    };
    struct Track {
        size_t part;
        FigureProperty property;
        std::vector<Key> keys;
    };

    std::string name;
    float duration = 0;
    std::vector<Track> tracks;

    // Changes poses that stand at rest.
    void Apply(float time, std::vector<FigurePose>& poses) const;
};

// Pictures that hang on each other, and how they move; see resources/figures/README.md.
struct FigureData {
    struct Part {
        std::string name;
        int parent = -1;  // comes earlier in the list
        Vec2 pivot{0.5f, 0.5f};
        int order = 0;
        bool additive = false;
    };

    std::vector<Part> parts;
    std::vector<FigurePose> rest;
    std::vector<size_t> drawing;  // from back to front
    std::vector<FigureAnimation> animations;

    // By name below the resource folder's figures/.
    static std::shared_ptr<const FigureData> Load(const std::string& name);
};

}  // namespace Engine
