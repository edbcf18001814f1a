#pragma once

#include <functional>
#include <future>
#include <vector>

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
    // Nothing can be seen through it. Only known once it has been drawn.
    bool Opaque() const { return opaque; }

    // Overwrites a part. Only for textures made from pixels.
    void Write(int x, int y, Pixels part);
    bool ChangedSinceDrawn() const { return firstChangedRow < endOfChangedRows; }

    // The window's renderer will have it read in the background and take it to the card between two frames,
    // so that its first drawing need not wait. Without a window nothing happens.
    void Prepare() const;
    void ReadAhead() const;

    // Frees the memory on the card; the next drawing loads it again.
    void Release() const;

private:
    friend class Renderer;

    // The first of the prepared that has been read.
    static const Texture* NextPrepared();
    Pixels TakePixels() const;
    bool IsMissing() const { return !onCard || outgrown; }

    int width, height;
    std::function<Pixels()> load;
    Pixels own;

    static inline std::vector<const Texture*> prepared;
    mutable std::future<Pixels> ahead;

    mutable Renderer* renderer = nullptr;
    mutable SDL_Texture* onCard = nullptr;
    mutable bool opaque = false, halved = false;
    mutable bool outgrown = false;  // halved, and now seen larger than that
    mutable int firstChangedRow = 0, endOfChangedRows = 0;
};

}  // namespace Engine
