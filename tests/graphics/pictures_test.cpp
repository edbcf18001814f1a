/*
 * Checks the way of a picture from its SVG source to the screen, and what happens when something
 * on that way is damaged. The PictureTool tests write small sources, run the tool as a process of
 * its own and look at its files, through Pictures and a Renderer where needed. The others hand
 * broken indexes to Pictures::Open and broken files to DecodePicture. The tool is called as
 * ./pictures, so the tests have to run in the folder that holds it.
 */
#include "engine/graphics/pictures.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/graphics/image_mesh.h"
#include "engine/graphics/renderer.h"
#include "tests/platform/temporary_folder.h"
#include "tools/common/fingerprint.h"

namespace Engine {
namespace {

namespace fs = std::filesystem;
using namespace std::string_literals;

// Runs the tool that makes the game's pictures on a few small ones.
class PictureTool : public testing::Test {
protected:
    // Has to stay above output, whose path is made from it: members are set up in the order in
    // which they are declared.
    const TemporaryFolder folder;
    const fs::path output = folder / "out";

    PictureTool() {
        // Two gets its colour from the palette by way of the kit's box, and Ten has its own. The
        // test of repeated builds depends on this difference. Felt asks for a file of its own, and
        // the draft is no SVG at all.
        Write("_kit/palette.json", R"({"gold": "#ffcc00"})");
        Write("_kit/kit.svg", "<rect id='box' width='20' height='10' fill='@gold@'/>");
        Write("Cards/Two.svg", Svg("data-border='4 3 2 1'", "<defs id=\"kit\"/><use href='#box'/>"));
        Write("Cards/Ten.svg", Svg("", "<rect width='20' height='10' fill='#f00' fill-opacity='0.5'/>"));
        Write("Cards/_draft.svg", "not ready");
        Write("Felt.svg", Svg("data-own-file='true'", ""));
    }

    static std::string Svg(const std::string& attributes, const std::string& content) {
        return "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10' " + attributes + ">" +
               content + "</svg>";
    }
    void Write(const fs::path& name, const std::string& text) {
        const fs::path file = folder / "in" / name;
        // Opening a stream does not create missing folders. Writing a name a second time replaces
        // the file, which is how later tests change a source.
        fs::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    // What it complains about; empty when all went well.
    std::string Build() {
        // Lies beside the folders "in" and "out", so it is neither taken for a source nor mixed
        // with the results.
        const fs::path log = folder / "log";
        const std::string call = "./pictures build " + (folder / "in").string() + " " + output.string();
        const int status = std::system((call + " 2> " + log.string()).c_str());
        // The exit status decides. What the tool writes to its error stream is returned only if it
        // has failed.
        return status == 0 ? "" : Tools::ReadFile(log);
    }
};

TEST_F(PictureTool, PacksWhatTheGameShows) {
    ASSERT_EQ(Build(), "");
    Pictures::Open(output);
    // A name with a leading underscore is left out. The draft's text would not parse, yet the
    // build went well.
    EXPECT_EQ(Pictures::Find("Cards/_draft"), nullptr);
    const auto cards = Pictures::InFolder("Cards");
    ASSERT_EQ(cards.size(), 2u);
    // The folder is sorted by name, so Ten comes before Two. The indexes below rely on that.
    EXPECT_EQ(cards[0]->name, "Ten");
    EXPECT_EQ(cards[1]->border, (Border{4, 3, 2, 1}));
    EXPECT_EQ(cards[1]->size, (Vec2{20, 10}));
    EXPECT_NE(Pictures::Find("Felt")->texture, cards[0]->texture);

    // The origin is the middle of a screen of 1080 by 1920. A picture at x = -540 with its upper
    // edge at 860 + 100 = 960 therefore touches the upper left corner and covers the pixels from 0
    // to 200 across and 0 to 100 down.
    Renderer renderer({"", true, 1080, 1920});
    renderer.Begin({0, 0, 1, 1});
    renderer.Draw(ImageMesh({-540, 860, 200, 100}, cards[1]));
    renderer.Draw(ImageMesh({-340, 860, 200, 100}, cards[0]));
    const Pixels screen = renderer.ReadPixels();
    const auto colour = [&](int x, int y) {
        const uint8_t* p = screen.At(x, y);
        return std::array{int(p[0]), int(p[1]), int(p[2])};
    };
    EXPECT_EQ(colour(100, 50), (std::array{255, 204, 0}));
    // Half opaque red over the blue background gives about 128 of each; the margin of 2 allows for
    // rounding.
    EXPECT_NEAR(colour(300, 50)[0], 128, 2);
    EXPECT_NEAR(colour(300, 50)[2], 128, 2);
    // 150 pixels down is below both pictures, so the background has to be untouched.
    EXPECT_EQ(colour(100, 150), (std::array{0, 0, 255}));
}

TEST_F(PictureTool, MakesOnlyWhatChanged) {
    ASSERT_EQ(Build(), "");
    const auto made = [&](const char* name) { return fs::last_write_time(output / "rendered" / name); };
    // The file times are the evidence: a picture that is made again gets a newer one, and one that
    // is left alone keeps its old one exactly.
    const auto ten = made("Cards/Ten.png"), two = made("Cards/Two.png");

    Write("_kit/palette.json", R"({"gold": "#ffdd00"})");
    ASSERT_EQ(Build(), "");
    EXPECT_GT(made("Cards/Two.png"), two) << "its colour comes from the palette";
    EXPECT_EQ(made("Cards/Ten.png"), ten);

    // A result whose source has gone must not stay behind, or the game could still load it.
    fs::remove(folder / "in/Felt.svg");
    ASSERT_EQ(Build(), "");
    EXPECT_FALSE(fs::exists(output / "Felt.png"));
}

TEST_F(PictureTool, NamesFileAndReasonOfEveryFailure) {
    // Two sources are broken at once, because the tool has to go on after the first failure and
    // name both files in one run.
    Write("Cards/Two.svg", Svg("", "<rect fill='@silver@'/>"));
    Write("Cards/Ten.svg", Svg("", "<rect"));
    const std::string complaint = Build();
    EXPECT_NE(complaint.find("Cards/Two.svg: the palette has no @silver@"), std::string::npos) << complaint;
    EXPECT_NE(complaint.find("Cards/Ten.svg: "), std::string::npos) << complaint;
}

TEST(PictureIndex, DamagedOneIsNamed) {
    const TemporaryFolder folder;
    const fs::path index = folder / "pictures.json";
    // In turn: a size with one number, no size, a place with three numbers, a border with one, and
    // a picture without a place. Each has to end in an error that names the index file, rather
    // than in a read past the end of a list.
    for (const char* atlas : {
             R"({ "size": [64], "pictures": {} })",
             R"({ "pictures": {} })",
             R"({ "size": [64, 64], "pictures": { "Ace": { "at": [0, 0, 8] } } })",
             R"({ "size": [64, 64], "pictures": { "Ace": { "at": [0, 0, 8, 8], "border": [1] } } })",
             R"({ "size": [64, 64], "pictures": { "Ace": {} } })",
         }) {
        std::ofstream(index) << R"({ "atlas.png": )" << atlas << " }";
        try {
            Pictures::Open(folder / "");
            // Reached only when Open accepts the damaged index.
            ADD_FAILURE() << atlas;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(index.string()), std::string::npos) << error.what();
        }
    }
}

TEST(DecodePicture, RefusesWhatIsDamagedOrTooLarge) {
    Pixels pixels(40, 30);
    const auto png = EncodePng(pixels);
    EXPECT_EQ(DecodePicture(png).height, 30);
    // The limit holds for each side: a width of 40 is refused at 39, though the height of 30 would
    // pass.
    EXPECT_THROW(DecodePicture(png, 39), std::runtime_error);
    EXPECT_THROW(DecodePicture(std::span(png).first(png.size() / 2)), std::runtime_error);
    EXPECT_THROW(DecodePicture({}), std::runtime_error);
}

// A chunk of a PNG, whose sum of proof no decoder asks for before it takes the size.
std::string Chunk(const std::string& name, const std::string& content) {
    // The length goes into one byte behind three zero ones, so the content has to stay below 256
    // bytes. The 3 is needed because a literal made of zeros would otherwise count as empty.
    return std::string("\0\0\0", 3) + static_cast<char>(content.size()) + name + content + "\0\0\0\0"s;
}

// What says one size to a quick reader and another to the decoder, or takes it very long.
TEST(DecodePicture, CannotBeToldAWrongSize) {
    const std::string png = "\x89PNG\r\n\x1A\n", jpeg = "\xFF\xD8", end = "\xFF\xD9";
    // The s suffix keeps the zero bytes; without it the text would end at the first one.
    const std::string small = "\0\0\0\x08\0\0\0\x08"s, large = "\0\0\x7F\0\0\0\x7F\0"s;
    const std::string kind = "\x08\x06\0\0\0"s;
    const std::string smallFrame = "\xFF\xC0\0\x0B\x08\0\x08\0\x08\x01\x01\x11\0"s;
    const std::string largeFrame = "\xFF\xC0\0\x0B\x08\x7F\0\x7F\0\x01\x01\x11\0"s;
    std::string scans;
    // Each scan makes a decoder go over the picture again, so a small file with 200 of them costs
    // far more time than its size suggests.
    for (int i = 0; i < 200; ++i) scans += "\xFF\xDA\0\x08\x01\x01\0\0\0\0"s;

    // Most of these place a small size where a careless reader looks and a large one where the
    // decoder would find it. The cut at 14 keeps the 8 bytes of length and name and only 6 of the
    // 8 that hold width and height.
    const std::vector<std::pair<const char*, std::string>> files{
        {"a large PNG", png + Chunk("IHDR", large + kind)},
        {"a note before the size", png + Chunk("teXt", small + kind) + Chunk("IHDR", large + kind)},
        {"a longer IHDR", png + Chunk("IHDR", small + kind + large)},
        {"a PNG that ends in its size", png + Chunk("IHDR", small).substr(0, 14)},
        {"a large JPEG", jpeg + largeFrame + end},
        {"a marker without a length", jpeg + "\xFF\x01" + "\xFF\xD0" + smallFrame + largeFrame + end},
        {"a frame in a marker without a length", jpeg + "\xFF\xD0\0\x04"s + smallFrame + largeFrame + end},
        {"a frame behind a zero", jpeg + "\xFF\0\0\x02"s + smallFrame + largeFrame + end},
        {"a note shorter than its length", jpeg + "\xFF\xE0\0\0"s + smallFrame + largeFrame + end},
        {"an endless note", jpeg + "\xFF\xE0\xFF\xFF" + smallFrame + end},
        {"scan upon scan", jpeg + smallFrame + scans + end}};
    for (const auto& [what, file] : files) {
        try {
            // large exceeds the limit of 4096 and small does not, so a file that shows both passes
            // only if the wrong one is believed.
            DecodePicture({reinterpret_cast<const uint8_t*>(file.data()), file.size()}, 4096);
            ADD_FAILURE() << what;
        } catch (const std::runtime_error& error) {
            // An error that starts with "damaged" comes from the decoder itself. The refusal has
            // to come earlier, before memory and time are spent on the picture.
            EXPECT_FALSE(std::string_view(error.what()).starts_with("damaged"))
                << what << " got to the decoder";
        }
    }
}

}  // namespace
}  // namespace Engine
