/*
 * Turns PNG and JPEG files into RGBA pixels and back into PNG, and prepares pixels for drawing.
 * DecodePicture reads the size from the header itself and refuses unsuitable files before
 * SDL_image allocates or decodes anything. Premultiply and Halved work on the decoded pixels,
 * whose `premultiplied` flag tells how their colours are stored. Failures in decoding and encoding
 * are thrown as std::runtime_error.
 */
#include "engine/graphics/pixels.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <string_view>

namespace Engine {
namespace {

struct PixelSize {
    int width = 0, height = 0;
};

// Highest byte first: 00 00 02 80 is 640. Four bytes can exceed an int, so larger values are
// capped rather than turned negative. The caller checks that the bytes exist.
int Number(std::span<const uint8_t> file, size_t at, int bytes) {
    int64_t number = 0;
    for (int i = 0; i < bytes; ++i) number = number << 8 | file[at + i];
    return int(std::min<int64_t>(number, INT32_MAX));
}

bool StartsWith(std::span<const uint8_t> file, std::string_view bytes) {
    return file.size() >= bytes.size() && !std::memcmp(file.data(), bytes.data(), bytes.size());
}

// Both decoders pass over what they don't know and read on. Here only the places where every honest picture
// has its size count, so that no second one can follow.
constexpr std::string_view PngStart("\x89PNG\r\n\x1A\n\0\0\0\x0DIHDR", 16);
constexpr std::string_view JpegStart = "\xFF\xD8";

PixelSize PngSize(std::span<const uint8_t> file) {
    // The start takes 16 bytes, then width and height 4 each.
    return file.size() < 24 ? PixelSize() : PixelSize{Number(file, 16, 4), Number(file, 20, 4)};
}

// The size stands in the first frame header (C0 to CF, except three other tables in that range), behind
// tables and notes that each say how long they are.
PixelSize JpegSize(std::span<const uint8_t> file) {
    // Nine bytes from the marker reach the end of a frame header's width, the furthest read in
    // this loop.
    for (size_t at = 2; at + 9 <= file.size() && file[at] == 0xFF;) {
        const int marker = file[at + 1], length = Number(file, at + 2, 2);
        // A marker may be preceded by extra FF bytes.
        if (marker == 0xFF) {
            ++at;
            continue;
        }
        const bool hasLength = marker >= 0xC0 && (marker < 0xD0 || marker > 0xD9);
        if (!hasLength || length < 2) return {};
        if (marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC)
            return {Number(file, at + 7, 2), Number(file, at + 5, 2)};
        // The length counts its own two bytes but not the marker's: a table at 2 with length 16 is
        // followed by the next marker at 20.
        at += 2 + length;
    }
    return {};
}

PixelSize ReadSize(std::span<const uint8_t> file) {
    if (StartsWith(file, PngStart)) return PngSize(file);
    if (StartsWith(file, JpegStart)) return JpegSize(file);
    return {};
}

// Each scan goes over the whole picture again; a small file has room for thousands.
bool HasTooManyScans(std::span<const uint8_t> file) {
    constexpr int most = 100;
    int scans = 0;
    // FF DA starts a scan. Within compressed data an FF byte is followed by 00 or a restart
    // marker, so picture data isn't counted.
    for (size_t i = 1; i < file.size(); ++i) scans += file[i - 1] == 0xFF && file[i] == 0xDA;
    return scans > most;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

}  // namespace

Pixels DecodePicture(std::span<const uint8_t> file, int maxSide) {
    const PixelSize size = ReadSize(file);
    if (size.width <= 0 || size.height <= 0) throw std::runtime_error("neither a PNG nor a JPEG picture");
    if (size.width > maxSide || size.height > maxSide) throw std::runtime_error("the picture is too large");

    const bool isPng = StartsWith(file, PngStart);
    if (!isPng && HasTooManyScans(file)) throw std::runtime_error("the picture takes too long to read");

    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), int(file.size()));
    // Naming the type picks the decoder that matches the header checked above. The 1 makes
    // SDL_image close the stream, also on failure.
    Surface surface(IMG_LoadTyped_RW(stream, 1, isPng ? "PNG" : "JPG"), SDL_FreeSurface);
    if (!surface) throw std::runtime_error(std::string("damaged picture: ") + IMG_GetError());
    if (surface->format->format != SDL_PIXELFORMAT_RGBA32)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) throw std::runtime_error(SDL_GetError());

    // Copied row by row, since a surface's rows may be padded beyond width * 4.
    Pixels pixels(surface->w, surface->h);
    for (int y = 0; y < pixels.height; ++y)
        std::memcpy(pixels.At(0, y), static_cast<uint8_t*>(surface->pixels) + size_t(y) * surface->pitch,
                    size_t(pixels.width) * 4);
    return pixels;
}

void Premultiply(Pixels& pixels) {
    // The flag makes a second call harmless; multiplying twice would darken the picture.
    if (pixels.premultiplied) return;
    pixels.premultiplied = true;
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
        const unsigned alpha = pixels.rgba[i + 3];
        // Adding 127 rounds to the nearest: 200 at alpha 128 is 25727 / 255, so 100.
        for (int c = 0; c < 3; ++c) pixels.rgba[i + c] = uint8_t((pixels.rgba[i + c] * alpha + 127) / 255);
    }
}

// Each pixel is the rounded mean of a 2 by 2 block. An odd last column or row is left out: 5 by 3
// becomes 2 by 1. With premultiplied colours, transparent pixels don't tint the mean.
Pixels Halved(const Pixels& pixels) {
    Pixels half(pixels.width / 2, pixels.height / 2);
    half.premultiplied = pixels.premultiplied;
    const size_t row = size_t(pixels.width) * 4;
    for (int y = 0; y < half.height; ++y) {
        const uint8_t* from = pixels.At(0, 2 * y);
        uint8_t* to = half.At(0, y);
        for (int x = 0; x < half.width; ++x, from += 8, to += 4)
            for (int c = 0; c < 4; ++c)
                to[c] = uint8_t((from[c] + from[c + 4] + from[row + c] + from[row + c + 4] + 2) / 4);
    }
    return half;
}

std::vector<uint8_t> EncodePng(const Pixels& pixels) {
    // The surface borrows the pixels instead of copying them, so they must outlive it; they are
    // only read here, despite the cast.
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.rgba.data()), pixels.width,
                                           pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    if (!surface) throw std::runtime_error(SDL_GetError());
    // The memory stream cannot grow, so there is room for data that doesn't compress, plus
    // headers. Running out would count as a failed write.
    std::vector<uint8_t> file(pixels.rgba.size() + pixels.rgba.size() / 100 + 4096);
    SDL_RWops* stream = SDL_RWFromMem(file.data(), int(file.size()));
    // The 0 keeps the stream open, because its position afterwards tells how long the file is.
    const bool written = IMG_SavePNG_RW(surface.get(), stream, 0) == 0;
    file.resize(written ? SDL_RWtell(stream) : 0);
    SDL_RWclose(stream);
    if (!written) throw std::runtime_error(std::string("no PNG made: ") + IMG_GetError());
    return file;
}

}  // namespace Engine
