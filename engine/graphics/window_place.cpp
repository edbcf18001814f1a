#include "engine/graphics/window_place.h"

#include <SDL.h>

#include <algorithm>
#include <fstream>
#include <vector>

namespace Engine {
namespace {

constexpr unsigned States = SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN_DESKTOP;
constexpr int LeastWidth = 180, LeastHeight = 320;
// Half the height that pictures are made for: up to here they take a quarter of the memory. Nobody misses the
// few pixels that a screen would allow beyond that.
constexpr int ThriftyHeight = 960, FewMore = 40;

int HeightFor(const SDL_Rect& room) {
    const int height = room.h * 24 / 25;
    return height > ThriftyHeight && height <= ThriftyHeight + FewMore ? ThriftyHeight : height;
}

// Without panels, and without what a title bar needs.
std::vector<SDL_Rect> Rooms() {
    std::vector<SDL_Rect> rooms;
    for (int display = 0; display < SDL_GetNumVideoDisplays(); ++display) {
        SDL_Rect room;
        if (SDL_GetDisplayUsableBounds(display, &room) != 0) continue;
        room.h -= room.h / 20;
        rooms.push_back(room);
    }
    return rooms;
}

int Shared(const SDL_Rect& a, const SDL_Rect& b) {
    SDL_Rect both;
    return SDL_IntersectRect(&a, &b, &both) ? both.w * both.h : 0;
}

}  // namespace

WindowPlace WindowPlace::Find(const std::filesystem::path& file) {
    const std::vector<SDL_Rect> rooms = Rooms();
    if (rooms.empty()) return {0, 0, 540, 960, 0};
    WindowPlace place;
    std::ifstream in(file);
    in >> place.x >> place.y >> place.width >> place.height >> place.state;
    const SDL_Rect kept{place.x, place.y, place.width, place.height};
    const auto covered = [&](const SDL_Rect& room) { return Shared(kept, room); };
    const SDL_Rect& room = *std::ranges::max_element(rooms, {}, covered);
    if (!in || place.width < LeastWidth || place.height < LeastHeight || covered(room) == 0) {
        const int height = HeightFor(room), width = height * 9 / 16;
        return {room.x + (room.w - width) / 2, room.y, width, height, in ? place.state & States : 0};
    }
    place.width = std::min(place.width, room.w);
    place.height = std::min(place.height, room.h);
    place.x = std::clamp(place.x, room.x, room.x + room.w - place.width);
    place.y = std::clamp(place.y, room.y, room.y + room.h - place.height);
    place.state &= States;
    return place;
}

void WindowPlace::Keep(const std::filesystem::path& file) const {
    std::ofstream(file) << x << ' ' << y << ' ' << width << ' ' << height << ' ' << state << '\n';
}

void WindowPlace::Follow(SDL_Window* window) {
    state = SDL_GetWindowFlags(window) & States;
    if (state != 0) return;
    // A new window is placed with its frame, and tells where it is without.
    int top = 0, left = 0;
    SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr);
    SDL_GetWindowPosition(window, &x, &y);
    x -= left;
    y -= top;
    SDL_GetWindowSize(window, &width, &height);
}

}  // namespace Engine
