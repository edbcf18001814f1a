/*
 * Plays levels as a beginner who follows the guides and checks that they appear, hold time bombs
 * and never leave the level stuck. Newcomer makes the moves: Play deals a level and hands over to
 * GoOn, which repeats Move until the game ends, a wanted text shows or nothing happens for a
 * while. Guides are known by their localized text, which FollowGuide gathers in `read` and TextOf
 * gives for comparison.
 */
#include <gtest/gtest.h>

#include "engine/input/pointer.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/yq_text.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

// Somebody who has never played: does what a guide says, and else takes what fits or draws.
class Newcomer {
public:
    explicit Newcomer(HeadlessTable& table) : table(table) { table.readsGuides = true; }

    // To the end, or until a text is on the screen.
    void Play(int level, const std::string& until = "") {
        table.Deal(level);
        table.Wait(6.5);
        GoOn(until);
    }
    void GoOn(const std::string& until = "") {
        // A move every quarter of a second; any success sets `idle` back to 0. After 40 tries in
        // vain, 10 seconds of game time, it gives up, so a lost level ends the loop too. When
        // `until` shows, the loop stops before the guide is answered, which leaves it open.
        for (int idle = 0; idle < 40 && IsPlaying() && (until.empty() || Text() != until); table.Wait(0.25))
            idle = Move() ? 0 : idle + 1;
    }
    static bool IsGuided() { return PopupManager::Instance().CheckPopupIsActive(PageId::GuidPopup); }
    static std::string Text() {
        const Node* text = Part("guideText");
        return text ? text->Get<YQText>()->Text() : "";
    }
    bool IsPlaying() const { return table.Game().GameState() == GameState::Playing; }

    std::vector<std::string> read;  // texts of the guides, in their order

private:
    bool Move() {
        // An open guide goes first: no card is played on the newcomer's own choice until it is
        // gone.
        if (IsGuided()) return FollowGuide();
        const TriPeaksGame& game = table.Game();
        for (CardItem* card : game.DeskNodes())
            if (game.CanPlay(*card)) return HeadlessTable::Tap(*card), true;
        const auto stock = game.StockNodes();
        if (stock.empty() || !game.CanPlay(*stock.back())) return false;
        HeadlessTable::Tap(*stock.back());
        return true;
    }

    // The visit goes through the whole popup, so of several nodes with this name the last one
    // counts; null if there is none.
    static const Node* Part(const std::string& name) {
        const Node* part = nullptr;
        PopupManager::Instance().GetPopupById(PageId::GuidPopup)->GetNode().Visit(false, [&](Node& node) {
            if (node.name == name) part = &node;
        });
        return part;
    }

    bool FollowGuide() {
        // The button is pressed if the guide has one, else the place that it points at. Without
        // that container nothing is pressed, and GoOn counts the try as idle.
        const Node *button = Part("okButton"), *target = Part("commonContainer");
        if (!target) return false;
        // A guide may take several presses; its text is kept once as long as no other came
        // between.
        if (read.empty() || read.back() != Text()) read.push_back(Text());
        const Vec2 place = (button ? button : target)->WorldPosition().Flat();
        // A real press at the spot, not a call to the card, so that the guide must let the input
        // through. The step between lets the game see the pointer down before it is up again.
        Pointer::Instance().Press(place);
        table.Step();
        Pointer::Instance().Release(place);
        return true;
    }

    HeadlessTable& table;
};

std::string TextOf(GuideType kind) {
    return LocalizedText(GameData::CardGuidePrefix + EnumName(kind));
}

}  // namespace

// Whoever does just what is pointed at gets through every first level with something new in it.
TEST(Guides, LeadThroughTheirLevels) {
    HeadlessTable table;
    Newcomer newcomer(table);
    struct Case {
        int level;
        std::vector<GuideType> guides;
    };
    // Kinds of one level share the games: if the first game of level 1 has shown both guides, the
    // second kind is found in `read` at once and no new game is dealt for it.
    for (const auto& [level, guides] : {Case{1, {GuideType::CollectCard, GuideType::UseStockCard}},
                                        {2, {GuideType::CoinCard}},
                                        {3, {GuideType::Streak}},
                                        {4, {GuideType::GemCard, GuideType::UseWild}},
                                        {5, {GuideType::Obstacle}},
                                        {8, {GuideType::Key, GuideType::Lock}},
                                        {11, {GuideType::Connected}},
                                        {14, {GuideType::Add}},
                                        {16, {GuideType::Balloon, GuideType::Scissors}},
                                        {18, {GuideType::Larger}},
                                        {21, {GuideType::Increase}},
                                        {23, {GuideType::LockAndCloud}},
                                        {24, {GuideType::Scroll}},
                                        {26, {GuideType::StepBomb}},
                                        {28, {GuideType::Reduce}},
                                        {31, {GuideType::Smaller}},
                                        {33, {GuideType::Random}},
                                        {35, {GuideType::TimeBomb}}}) {
        for (const GuideType guide : guides) {
            SCOPED_TRACE(Fmt("level {0}, {1}", level, EnumName(guide)));
            const auto hasRead = [&] {
                return std::ranges::find(newcomer.read, TextOf(guide)) != newcomer.read.end();
            };
            // What lies deep may stay covered in a lost game.
            for (int games = 0; games < 8 && !hasRead(); ++games) newcomer.Play(level);
            EXPECT_TRUE(hasRead());
            EXPECT_FALSE(newcomer.IsGuided());
            // Reads as: if this is level 1, the game must be over.
            EXPECT_TRUE(level > 1 || !newcomer.IsPlaying()) << "the first level is always won";
        }
    }
}

// Nobody loses cards while reading what the bomb does; however the guide closes, time goes on.
TEST(Guides, StopTimeBombsWhileTheyShow) {
    HeadlessTable table;
    Newcomer newcomer(table);
    // Stops with the guide still open, as Play returns when the text is seen.
    for (int games = 0; games < 8 && !newcomer.IsGuided(); ++games)
        newcomer.Play(35, TextOf(GuideType::TimeBomb));
    ASSERT_TRUE(newcomer.IsGuided());
    // The sum of the steps of all time bombs on the desk; it rises while their time runs.
    const auto seconds = [&] {
        int sum = 0;
        for (const CardDataPtr& card : table.Game().Table().Desk())
            if (card->CardType == CardType::TimeBomb) sum += table.Game().Table().Steps(*card);
        return sum;
    };
    const int before = seconds();
    table.Wait(20);
    EXPECT_EQ(seconds(), before);
    // Closed from outside, without its button, so the bombs must start again by the closing
    // itself.
    PopupManager::Instance().Close(PageId::GuidPopup);
    table.Wait(4);
    // Four seconds must bring at least two steps, which leaves room for a slow start.
    EXPECT_GE(seconds(), before + 2);
}

// Taps anywhere, at any time, also with the back key between them: the level can always be played on.
TEST(Guides, NeverBlock) {
    HeadlessTable table;
    Newcomer newcomer(table);
    // A fixed seed, so each run makes the same taps.
    Random dice(5);
    for (const int level : {1, 3, 4, 5, 8, 11, 14, 16, 21, 23, 24, 33, 35}) {
        SCOPED_TRACE(level);
        table.Deal(level);
        table.Wait(6.5);
        for (int tap = 0; tap < 60 && newcomer.IsPlaying(); ++tap) {
            const Vec2 place{dice.Float(-500, 300), dice.Float(-700, 600)};
            Pointer::Instance().Press(place);
            table.Step();
            Pointer::Instance().Release(place);
            table.Wait(dice.Float(0, 0.6f));
            // The chance is drawn first, so the dice give the same sequence whether or not a guide
            // is open.
            if (dice.Chance(0.1) && newcomer.IsGuided()) PopupManager::Instance().Close(PageId::GuidPopup);
        }
        // After up to 60 blind taps the newcomer plays on sensibly. GoOn returns at the end of the
        // game or after 10 idle seconds.
        newcomer.GoOn();
        const TriPeaksGame& game = table.Game();
        EXPECT_FALSE(newcomer.IsGuided());
        // If GoOn gave up with the game still running, it must be for want of a playable card, not
        // because something held the input back.
        EXPECT_TRUE(!newcomer.IsPlaying() || game.Table().PlayableCards().empty());
        for (const CardItem* card : game.DeskNodes()) EXPECT_FALSE(card->Waits());
    }
}
