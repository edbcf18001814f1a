/*
 * Checks how progress in the story is read, paid for, shown and saved, along with the helpers for
 * gift boxes, book pages and the buildings' text. Story progress is a text such as "1:-1,2:21|22",
 * where pieces follow their chapter and -1 stands for a finished one. Begin puts such a text into
 * the settings before StoryManager starts and reads it. A piece is first bought, which costs a
 * star, and then unlocked and shown; LeftUnfinished tells what is still due in between.
 */
#include <gtest/gtest.h>

#include "engine/basics/json.h"
#include "engine/platform/settings.h"
#include "engine/scene/scene.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/story/progress/asset_progress.h"
#include "game/story/progress/book_pages.h"
#include "game/story/progress/story_manager.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

// Three chapters of three pieces, 11 to 33, each for a star.
class Story : public GameTest {
protected:
    Story() {
        GameData& data = GameData::Instance();
        for (int chapter = 1; chapter <= 3; ++chapter) {
            IllustrationEntity& illustration = data.Illustrations[chapter];
            illustration.IllustrationId = chapter;
            for (int i = 1; i <= 3; ++i)
                illustration.Fragments.push_back({chapter * 10 + i, chapter, 100 + i, 1, i});
            // The chapter's only gift box is reached with its second piece.
            data.IllustrationTaskRewards[chapter] = {{chapter, 1, 2, {{"Coin", 5}}}};
        }
    }
    // Starts with what the last run has saved.
    void Begin(const ValueMap& saved) {
        Settings::Instance().SetText("Game_Full_Data", WriteJson(ValueMap{{"StoryManager", saved}}));
        story.Initial(Scene::Current().Root());
    }
    // 23 gives chapter 2 and index 2, its third piece; `at` throws for an id that doesn't exist.
    const IllustrationFragmentEntity& Piece(int id) const {
        return GameData::Instance().Illustrations.at(id / 10).Fragments.at(id % 10 - 1);
    }
    StoryManager& story = StoryManager::Instance();
    UserInfo& user = UserInfo::Instance();
};

struct StartCase {
    std::string saved;
    int current;
    size_t unlocked;
    bool allCompleted;
    std::string then;
};
// GoogleTest finds this function by its name and names a case by its saved text instead of dumping
// the bytes of the struct.
void PrintTo(const StartCase& start, std::ostream* out) {
    *out << start.saved;
}

class StoryStart : public Story, public testing::WithParamInterface<StartCase> {};

}  // namespace

TEST_P(StoryStart, FindsThePresentChapter) {
    const auto& [saved, current, unlocked, allCompleted, then] = GetParam();
    Begin({{"Data", saved}});
    ASSERT_TRUE(story.CurrentIllustration());
    EXPECT_EQ(story.CurrentIllustration()->IllustrationId, current);
    EXPECT_EQ(story.GetUnlockFragments(current).size(), unlocked);
    EXPECT_EQ(story.AllCompleted, allCompleted);
    EXPECT_EQ(story.Serialze(), then);
}

// A piece that is listed twice counts once. When the saved chapters are all finished, the next one
// is opened and written as "3:". After the third there is no next, so it stays the present chapter
// with all its 3 pieces, and AllCompleted is set.
INSTANTIATE_TEST_SUITE_P(
    Saves, StoryStart,
    testing::Values(StartCase{"", 1, 0, false, "1:"}, StartCase{"1:-1,2:", 2, 0, false, "1:-1,2:"},
                    StartCase{"1:-1,2:21|22|21", 2, 2, false, "1:-1,2:21|22"},
                    StartCase{"1:-1,2:-1", 3, 0, false, "1:-1,2:-1,3:"},
                    StartCase{"1:-1,2:-1,3:-1", 3, 3, true, "1:-1,2:-1,3:-1"},
                    StartCase{"2", 2, 0, false, "2:"},
                    // Chapters and pieces that nobody knows are kept, but never shown or counted.
                    StartCase{"1:11,9:91,-4:1", 1, 1, false, "1:11,9:91,-4:1"},
                    StartCase{"1:11|99|31", 1, 1, false, "1:11|99|31"},
                    // What can't be read costs only itself.
                    StartCase{"1:11|x|12,two:21,99999999999:1,::,", 1, 2, false, "1:11|12"}));

TEST_F(Story, StarsAndPiecesChangeHandsTogether) {
    Begin({});
    user.SetScore(0);
    EXPECT_FALSE(story.BuyFragment(Piece(11))) << "no star";
    user.SetScore(5);
    EXPECT_FALSE(story.BuyFragment(Piece(12))) << "not its turn";
    EXPECT_TRUE(story.BuyFragment(Piece(11)));
    EXPECT_FALSE(story.BuyFragment(Piece(11))) << "a finger in a hurry";
    EXPECT_EQ(user.Score(), 4);
    EXPECT_EQ(story.Serialze(), "1:11") << "saved as his";
    EXPECT_FALSE(story.HasUnlock(11)) << "nobody has told its story yet";
    ASSERT_TRUE(story.LeftUnfinished());
    EXPECT_EQ(story.LeftUnfinished()->Type, AdditionalType::UnlockFragment);

    story.UnlockFragment(Piece(11));
    story.AfterFragmentShown();
    EXPECT_TRUE(story.HasUnlock(11));
    EXPECT_FALSE(story.LeftUnfinished());
    story.BuyFragment(Piece(12));
    story.UnlockFragment(Piece(12));
    story.AfterFragmentShown();
    // This is the chapter's last piece. Nothing is left to buy, so the cost is -1, and what
    // remains is to finish the chapter itself, which replaces its pieces by -1 and opens chapter
    // 2.
    EXPECT_TRUE(story.BuyFragment(Piece(13)));
    EXPECT_EQ(story.GetCurrentFragmentTaskCost(), -1);
    EXPECT_EQ(story.LeftUnfinished()->Type, AdditionalType::UnlockIllustration);
    story.UnlockIllustration();
    EXPECT_EQ(story.Serialze(), "1:-1,2:");
    EXPECT_EQ(user.Score(), 2);
}

TEST_F(Story, APieceThatTheLastRunBoughtIsStillToCome) {
    Begin({{"Data", "1:11|12"}, {"Bought", 12}});
    // Piece 12 is paid for and in the saved text but not yet shown, so just 11 counts. Showing it
    // takes the count from 1 to 2, where the box is.
    EXPECT_EQ(story.GetCurrentIllurationUnlockFragmentCount(), 1) << "so that its gift box is reached";
    EXPECT_EQ(std::get<IllustrationFragmentEntity>(story.LeftUnfinished()->Parmeter).FragmentId, 12);
    EXPECT_EQ(story.Serialze(), "1:11|12");
}

TEST_F(Story, ADamagedCopyFromTheCloudChangesNothing) {
    Begin({{"Data", "1:11"}});
    // Unlike the game's own save, a copy is taken whole or not at all: "1:-1,2:x" begins well, but
    // its x spoils all of it.
    for (const char* bad : {"", "1:-1,2:x", "one:11"}) {
        story.SynchronizeData(bad);
        EXPECT_EQ(story.Serialze(), "1:11") << bad;
    }
    story.SynchronizeData("1:-1,2:21");
    EXPECT_EQ(story.CurrentIllustration()->IllustrationId, 2);
}

TEST(GiftBoxes, OpenWhenTheyAreReached) {
    const std::vector<IllustrationTaskReward> boxes{{1, 1, 3, {}}, {1, 2, 4, {}}, {1, 3, 5, {}}};
    struct Case {
        int from, to;
        std::optional<size_t> box;
    };
    // The boxes need 3, 4 and 5 pieces one after the other, so they open at 3, 7 and 12 in all. A
    // step opens a box when it reaches or passes such a number. From 2 to 7 there are two, and the
    // first is given.
    for (const auto& [from, to, box] :
         {Case{2, 3, 0}, {3, 4, {}}, {6, 7, 1}, {2, 7, 0}, {11, 12, 2}, {12, 13, {}}})
        EXPECT_EQ(ReachedBox(boxes, from, to), box) << from << " to " << to;
    EXPECT_EQ(CountForAllBoxes(boxes), 12);
}

TEST(BookPages, AreCutWhereTheLanguageAllows) {
    using Pages = std::vector<std::string>;
    // This counts bytes, and the Chinese characters below take 3 each in UTF-8, so 9 bytes hold
    // three of them.
    const auto upTo = [](size_t bytes) {
        return [bytes](const std::string& text) { return text.size() <= bytes; };
    };
    EXPECT_EQ(CutIntoPages("one two three four", false, upTo(9)), (Pages{"one two", "three", "four"}));
    // The line break becomes an empty line between paragraphs, which makes 3 + 2 + 3 = 8 bytes:
    // they fit here, but not into the 7 of the next check.
    EXPECT_EQ(CutIntoPages("one\ntwo", false, upTo(8)), (Pages{"one\n\ntwo"}));
    EXPECT_EQ(CutIntoPages("one\ntwo", false, upTo(7)), (Pages{"one", "two"}));
    // A word that is longer than a page isn't cut but gets a page of its own.
    EXPECT_EQ(CutIntoPages("a verylongword b", false, upTo(5)), (Pages{"a", "verylongword", "b"}));
    EXPECT_EQ(CutIntoPages("一二三四", true, upTo(9)), (Pages{"一二三", "四"}));
    EXPECT_EQ(CutIntoPages("一二三。四", true, upTo(9)), (Pages{"一二", "三。四"}))
        << "no full stop begins a page";
    EXPECT_TRUE(CutIntoPages("", false, upTo(9)).empty());
}

TEST(BuildingsText, IsReadAsFarAsItCanBe) {
    struct Case {
        const char* text;
        const char* then;
        bool sound;
    };
    // The text has two halves around "#", and a half with nothing in it keeps what "1:1#5" had
    // set. Entries of the wrong shape, "3" and "3:1:2", are passed over and a repeated 7 is
    // dropped without complaint; letters in place of a number make Read return false, though the
    // rest is still taken.
    for (const auto& [text, then, sound] : {Case{"", "1:1#5", true},
                                            {"#7,9", "1:1#7,9", true},
                                            {"2:1#", "2:1#5", true},
                                            {"3,3:1:2,4:1#7,7", "4:1#7", true},
                                            {"x:1,4:1#a,8", "4:1#8", false}}) {
        AssetProgress progress;
        progress.Read("1:1#5");
        EXPECT_EQ(progress.Read(text), sound) << text;
        EXPECT_EQ(progress.ToText(), then) << text;
    }
}
