/*
 * Checks that the host draws a frame only when something visible has changed, and that what it
 * mends looks like a picture drawn anew. The fixture owns a headless window of 270 by 480 pixels,
 * showing a canvas of 1080 by 1920 units with its origin in the centre, so a pixel is four units
 * wide. Frame runs one round of events, step, draw and present, and reports whether the window got
 * a new picture. Later tests compare pixels with a second full picture, with colours worked out
 * from the scene, or with a screenshot.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <random>

#include "engine/graphics/texture.h"
#include "engine/host/host.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"
#include "engine/scene/canvas_group.h"
#include "engine/scene/scene.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"

namespace Engine {
namespace {

Pixels Filled(int side, uint8_t value) {
    Pixels pixels(side, side);
    std::fill(pixels.rgba.begin(), pixels.rgba.end(), value);
    return pixels;
}

// A picture behind a mask, with a label.
class Redraw : public testing::Test {
protected:
    // Filled with 255 they are opaque white, so a sprite shows exactly the colour of its image.
    // The sprites keep their addresses, which is why the textures are declared first.
    Texture texture{Filled(8, 255)}, other{Filled(8, 255)};
    const Sprite sprite{"one", &texture, {8, 8}, {0, 0, 1, 1}, {}},
        otherSprite{"other", &other, {8, 8}, {0, 0, 1, 1}, {}};
    Host host{{.title = "", .headless = true, .width = 270, .height = 480}};
    Node& mask = Scene::Current().Create("mask");
    Node& node = Scene::Current().Create("picture", mask);
    Image& image = node.Add<Image>();
    Text& label = Scene::Current().Create("label").Add<Text>();

    Redraw() {
        mask.Add<ClipArea>();
        mask.SetSize({80, 80});
        image.SetSprite(&sprite);
        label.SetText("1");
    }
    // The nodes belong to the current scene, not to this fixture. They have to go here, before the
    // members are destroyed, since the image still points to a sprite and through it to a texture.
    ~Redraw() override {
        mask.Destroy();
        label.GetNode().Destroy();
        Scene::Current().Step();
    }

    // Whether the next frame reached the window.
    bool Frame(double seconds = 0.02) {
        host.TakeEvents();
        // The order matters: events and the step change the scene, Draw picks up those changes,
        // and Present tells whether there was something to show.
        host.Step(seconds);
        host.Draw();
        return host.Present();
    }

    // What it shows, mended or drawn anew.
    static Pixels Window() {
        Pixels window(270, 480);
        // The last argument is the length of a row in bytes, four for each pixel.
        SDL_RenderReadPixels(SDL_GetRenderer(SDL_GL_GetCurrentWindow()), nullptr, SDL_PIXELFORMAT_RGBA32,
                             window.rgba.data(), window.width * 4);
        return window;
    }
};

TEST_F(Redraw, OnlyWhatChangedIsDrawnAgain) {
    Node& hidden = Scene::Current().Create("hidden", mask);
    Text& clock = hidden.Add<Text>();
    // Text set on an inactive node must not cause a redraw. The loop below uses this as its
    // counterexample after each real change.
    hidden.SetActive(false);

    // The changes add up and their order counts: the pixels written to the second texture are
    // visible only because the image was given its sprite just before, and the label is hidden
    // last, as its text and order must still show until then.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"place",
         [&] {
             node.SetAnchoredPosition({10, 0});
         }},
        {"turn",
         [&] {
             node.SetLocalEuler({0, 0, 10});
         }},
        {"colour",
         [&] {
             image.SetColor({1, 0, 0, 1});
         }},
        {"picture, as in another theme", [&] { image.SetSprite(&otherSprite); }},
        {"pixels", [&] { other.Write(0, 0, Filled(4, 100)); }},
        {"text", [&] { label.SetText("2"); }},
        {"mask",
         [&] {
             mask.SetSize({50, 50});
         }},
        {"fade", [&] { mask.Add<CanvasGroup>().alpha = 0.5f; }},
        {"order", [&] { label.GetNode().SetSiblingIndex(0); }},
        {"hiding", [&] { label.GetNode().SetActive(false); }},
    };
    Frame();
    for (const auto& [name, change] : changes) {
        // Runs until a frame brings nothing new, so that the next one can only be due to the
        // change.
        while (Frame()) {
        }
        change();
        EXPECT_TRUE(Frame()) << name;
        clock.SetText(name);
        EXPECT_FALSE(Frame()) << "nothing happened after: " << name;
    }
}

// The first frame after a change of size may still reach the old window.
TEST_F(Redraw, AnotherWindowIsFilledMoreThanOnce) {
    SDL_Event exposed{};
    exposed.type = SDL_WINDOWEVENT;
    exposed.window.event = SDL_WINDOWEVENT_EXPOSED;
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"window size", [&] { SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 300, 500); }},
        {"uncovered window", [&] { SDL_PushEvent(&exposed); }},
    };
    for (const auto& [name, change] : changes) {
        while (Frame()) {
        }
        // The limit of 100 below merely keeps the loop finite. More than two frames must reach the
        // window, and fewer than ten shows that it comes to rest.
        change();
        int shown = 0;
        while (shown < 100 && Frame()) ++shown;
        EXPECT_GT(shown, 2) << name;
        EXPECT_LT(shown, 10) << name;
    }
}

TEST_F(Redraw, ATweenIsDrawnToItsEnd) {
    Frame();
    Tweens::MoveAnchored(node, {30, 0}, 0.1f);
    int drawn = 0;
    // Frame counts as 1 when it was shown. A tween of 0.1 seconds takes ten frames of 0.01, give
    // or take one for rounding, and the other frames must stay undrawn.
    for (int i = 0; i < 20; ++i) drawn += Frame(0.01);
    EXPECT_GE(drawn, 9);
    EXPECT_LE(drawn, 11);
}

// Small changes are drawn alone: the window must still show the whole picture as it is now.
TEST_F(Redraw, LittleChangesLeaveNothingBehind) {
    Node& half = Scene::Current().Create("half");
    // Being half transparent, it would betray a patch blended over its own old picture, as the
    // green would build up there.
    half.Add<Image>().SetColor({0, 0.5f, 0, 0.5f});
    half.SetSize({40, 400});
    Frame();
    for (int i = 0; i < 6; ++i) {
        // Positions run through x 0, 7, 14, 21, 28, 4 and fractions of a pixel in y. The label
        // goes from three digits back to one at step 3, so the old digits have to be cleared away.
        node.SetAnchoredPosition({static_cast<float>(i * 7 % 31), static_cast<float>(i) * 5.3f});
        label.SetText(std::string(static_cast<size_t>(i % 3 + 1), '1'));
        if (i == 4) half.SetAnchoredPosition({30, 0});
        ASSERT_TRUE(Frame());
        const Pixels window = Window();
        const Pixels whole = host.ReadPixels();
        // Counts the colour bytes that differ by more than 2, leaving out the fourth byte of each
        // pixel, its alpha.
        int different = 0;  // more than rounding
        for (size_t p = 0; p < whole.rgba.size(); ++p)
            different += p % 4 != 3 && std::abs(whole.rgba[p] - window.rgba[p]) > 2;
        EXPECT_EQ(different, 0) << "after step " << i;
    }
    half.Destroy();
}

// Squares whose sides lie 10 pixels apart, from three textures, while some move, change their order, hide or
// turn red.
TEST_F(Redraw, TheTopmostIsSeenEverywhere) {
    // A fixed seed repeats the same changes in each run. The remainder is used because the
    // standard fixes the numbers of this generator, but not those of its distributions.
    std::mt19937 random(5);
    const auto upTo = [&](int end) { return static_cast<int>(random() % static_cast<unsigned>(end)); };
    Node& table = Scene::Current().Create("table");
    std::vector<Image*> squares;
    for (int i = 0; i < 24; ++i) {
        squares.push_back(&Scene::Current().Create("square", table).Add<Image>());
        // The cast gives the array a single element type. An image without a sprite is a plain
        // area of its colour, like the white sprites.
        squares.back()->SetSprite(std::array{&sprite, &otherSprite, (const Sprite*)nullptr}[i % 3]);
        squares.back()->GetNode().SetSize({160, 160});
    }
    for (int step = 0; step < 80; ++step) {
        // The squares all start in one place, so the first step makes 60 changes to scatter them.
        // Later steps make one to three, few enough for the host to mend instead of drawing anew.
        for (int changes = step == 0 ? 60 : 1 + upTo(3); changes > 0; --changes) {
            Image& square = *squares[upTo(24)];
            Node& place = square.GetNode();
            switch (upTo(4)) {
                case 0:
                    square.SetColor({static_cast<float>(upTo(6)) / 5, static_cast<float>(upTo(6)) / 5, 1, 1});
                    break;
                case 1:
                    place.SetActive(!place.ActiveSelf());
                    break;
                case 2:
                    place.SetSiblingIndex(upTo(24));
                    break;
                default:
                    // A grid of 40 units, which is 10 pixels. With half a side of 80 the edges
                    // fall at x 45, 55 and so on, and at y in multiples of 10, so the points
                    // sampled below lie 5 pixels from the nearest possible edge.
                    place.SetAnchoredPosition({upTo(14) * 40.f - 280, upTo(14) * 40.f - 280});
            }
        }
        Frame();
        const Pixels window = Window();
        for (int y = 5; y < 480; y += 10)
            for (int x = 10; x < 270; x += 10) {
                // From pixels with y downwards to units around the centre with y upwards: pixel
                // 10, 5 becomes -500, 940.
                const Vec2 point{static_cast<float>(x) * 4 - 540, 960 - static_cast<float>(y) * 4};
                const Image* top = nullptr;
                // Later children cover earlier ones, so the last hit is the topmost.
                for (const auto& square : table.Children())
                    if (square->Active() && square->LocalRect().Contains(square->WorldToLocal(point)))
                        top = square->Get<Image>();
                if (!top) continue;
                const Color color = top->GetColor();
                // Blue is 1 in the colours set above, so red and green are what tells the squares
                // apart.
                ASSERT_NEAR(window.At(x, y)[0], color.r * 255, 1)
                    << "step " << step << " at " << x << " " << y;
                ASSERT_NEAR(window.At(x, y)[1], color.g * 255, 1)
                    << "step " << step << " at " << x << " " << y;
            }
    }
    table.Destroy();
}

Routine Photograph(Node* away, Rect part, Pixels* picture) {
    away->SetActive(false);
    // Waits until the frame has taken in the hidden node. Taken earlier, the picture could still
    // contain it; the node returns right after.
    co_await EndOfFrame();
    *picture = Host::Screenshot(part);
    away->SetActive(true);
}

TEST_F(Redraw, AScreenshotShowsThePageWithoutWhatItHid) {
    Node& card = Scene::Current().Create("card");
    card.Add<Image>().SetColor({1, 0, 0, 1});
    card.SetSize({200, 200});
    card.SetAnchoredPosition({400, 0});
    Node& button = Scene::Current().Create("button", card);
    button.Add<Image>().SetColor({0, 1, 0, 1});
    button.SetSize({200, 200});
    Pixels picture;
    // The part reaches from 300 to 700, but the screen ends at 540, which leaves 240 units or 60
    // pixels. The card ends at 500, so pixel 55, at 520, is beside it.
    Routines::Start(Photograph(&button, {300, -100, 400, 200}, &picture), nullptr, nullptr);
    host.Step(0);
    EXPECT_EQ(picture.width, 60) << "ends with the screen";
    ASSERT_EQ(picture.height, 50);
    const auto colour = [&](int x, int y) { return std::vector(picture.At(x, y), picture.At(x, y) + 3); };
    for (const int y : {1, 48}) EXPECT_EQ(colour(1, y), (std::vector<uint8_t>{255, 0, 0}));
    EXPECT_EQ(colour(55, 25), (std::vector<uint8_t>{0, 0, 0})) << "beside the card";
    EXPECT_TRUE(button.ActiveSelf());
    card.Destroy();
}

// Something opaque over the whole screen spares what lies below, but only when nothing shows through.
TEST_F(Redraw, WhatIsCoveredIsLeftOut) {
    Node& cover = Scene::Current().Create("cover");
    Image& picture = cover.Add<Image>();
    picture.SetSprite(&otherSprite);
    const auto redAt = [&](int x, int y) {
        host.Step(0);
        host.Draw();
        const Pixels screen = host.ReadPixels();
        return screen.At(x, y)[0];
    };
    node.SetSize({80, 80});
    image.SetColor({1, 0, 0, 1});
    picture.SetColor({0, 0, 1, 1});
    cover.SetSize({1080, 1920});
    // The second round asks again in a frame where nothing has changed.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(redAt(135, 240), 0);
    // Leaves 10 units free above and below, so the cover no longer spans the screen, yet it still
    // hides the middle.
    cover.SetSize({1080, 1900});
    EXPECT_EQ(redAt(135, 240), 0);
    cover.SetSize({1080, 1920});
    picture.SetColor({0, 0, 1, 0.5f});
    // Half of the red shows through: 255 / 2 is about 128.
    EXPECT_NEAR(redAt(135, 240), 128, 2);
    picture.SetColor({0, 0, 1, 1});
    cover.SetLocalEuler({0, 0, 45});
    cover.SetLocalScale(2);
    // Its upright bounding box contains the screen, while the turned rectangle misses the centre:
    // that lies 2600 / 1.414 = 1838 along its width, beyond the half width of 1080. A check of the
    // bounds alone would drop the red picture.
    cover.SetAnchoredPosition({1500, 1100});  // its corners lie round the screen, its edge runs through it
    EXPECT_EQ(redAt(135, 240), 255);
    cover.Destroy();
}

}  // namespace
}  // namespace Engine
