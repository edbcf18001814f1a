#pragma once

#include <functional>

#include "engine/basics/geometry.h"
#include "engine/graphics/pixels.h"

struct SDL_Texture;

namespace Engine {

class Renderer;

// Pixels on the graphics card. They get there when first drawn, so a game that draws nothing loads nothing.
class Texture {
public:
    Texture(int width, int height, std::function<Pixels()> load);
    explicit Texture(Pixels pixels);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }

    // Overwrites a part. Only for textures made from pixels.
    void Write(int x, int y, Pixels part);

    // Frees the memory on the card; the next drawing loads it again.
    void Release() const;

private:
    friend class Renderer;

    int width, height;
    std::function<Pixels()> load;
    Pixels own;

    mutable Renderer* renderer = nullptr;
    mutable SDL_Texture* onCard = nullptr;
    mutable int firstChangedRow = 0, endOfChangedRows = 0;
};

}  // namespace Engine
