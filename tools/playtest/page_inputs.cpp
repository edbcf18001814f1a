/*
 * Turns the values that follow a page's name on an `open` line into the record which that page
 * expects. MakePageInput looks the page up in a table of small functions and hands the function an
 * Inputs, from which the values are read by place. Pages that pay something out share Payout, some
 * of them after cutting off their leading values with From. A number or flag of the wrong kind, or
 * values for a page without an entry, end in Driver::Failure, so a mistaken line opens no page.
 */
#include "tools/playtest/page_inputs.h"

#include <functional>
#include <map>

#include "framework/ui/pages/message_popups.h"
#include "game/data/page_id.h"
#include "game/data/page_inputs.h"
#include "game/data/tables/game_data.h"
#include "game/klondike/controls/get_klondike_tool_popup.h"
#include "game/klondike/controls/klondike_quit_popup.h"
#include "game/rewards/collect_reward_context.h"
#include "game/shell/help/help_popups.h"
#include "game/shell/home/top_message_popup.h"
#include "game/shell/start_game/start_game_popup.h"
#include "game/story/buildings/asset_progress_reward_popup.h"
#include "game/story/dialogue/dialogue_popup.h"
#include "game/story/progress/story_book_popup.h"
#include "game/story/progress/story_main_popup.h"
#include "game/tripeaks/controls/question_continue_game_popup.h"
#include "online/cloud/record/synchronize_popup.h"
#include "online/leaderboards/group_leaderboard_extras.h"
#include "tools/playtest/driver.h"

using namespace Game;

namespace {

// The values of the line by their place; a missing one is an empty text, 0 or false.
class Inputs {
public:
    explicit Inputs(Engine::ValueList values) : values(std::move(values)) {}
    // The start is clamped to the end of the list. From(5) of two values is an empty Inputs, which
    // then reads as empty texts, 0 and false, instead of an iterator past the end.
    Inputs From(size_t first) const {
        return Inputs({values.begin() + static_cast<long>(std::min(first, values.size())), values.end()});
    }
    // Takes a value of any kind through ToString, so unlike Number and Flag it doesn't fail on a
    // wrong one.
    std::string Text(size_t index) const { return index < values.size() ? values[index].ToString() : ""; }
    int Number(size_t index) const { return Read<int>(index); }
    bool Flag(size_t index) const { return Read<bool>(index); }
    std::vector<std::string> Texts() const {
        std::vector<std::string> texts;
        for (const Engine::Value& value : values) texts.push_back(value.ToString());
        return texts;
    }

private:
    template <class T>
    T Read(size_t index) const {
        // A missing value gives 0 or false, but one that is there must be of exactly the kind
        // asked for. The failure counts from 1 and from the start of this Inputs, so after From(2)
        // the third value of the line is called value 1.
        if (index >= values.size()) return {};
        if (const T* value = values[index].If<T>()) return *value;
        throw Driver::Failure{"value " + std::to_string(index + 1) + " is of another kind"};
    }
    const Engine::ValueList values;
};

// Pairs of type and quantity, then what a watched ad adds: ["Coin", 500, "Gem", 5, 200]
CollectReward Payout(const Inputs& in) {
    const size_t count = in.Texts().size();
    Rewards rewards;
    size_t at = 0;
    // Takes whole pairs only and leaves `at` on the odd value behind them. For the five values
    // above, `at` goes 0, 2, 4 and stops, and Number(4) is the 200. After an even count `at`
    // equals `count`, and the missing value reads as 0. A type named twice is assigned again, not
    // added up.
    for (; at + 1 < count; at += 2) rewards[in.Text(at)] = in.Number(at + 1);
    const auto reward = std::make_shared<CollectRewardContext>("Playtest", rewards, "");
    reward->WatchAdCoins = in.Number(at);
    return reward;
}

// A page that needs an input gets a line here.
const std::map<std::string, std::function<Pellam::PageData(const Inputs&)>> makers{
    {"MessagePopup",
     [](const Inputs& in) {
         return Pellam::MessageData{in.Text(0), in.Text(1)};
     }},
    {PageId::TipMsgPopup,
     [](const Inputs& in) {
         return Pellam::MsgData{in.Text(0), in.Text(1), in.Text(2), nullptr};
     }},
    {PageId::TopMessagePopup,
     [](const Inputs& in) {
         return TopMessage{in.Text(0), in.Text(1)};
     }},
    {PageId::PlayHelpPopup, [](const Inputs& in) { return PlayHelpRequest{in.Flag(0)}; }},
    {PageId::BoostersHelpPopup, [](const Inputs& in) { return BoostersHelpRequest{in.Texts()}; }},
    {PageId::StartGamePopup, [](const Inputs& in) { return StartGameRequest{.BoughtBooster = in.Text(0)}; }},
    {PageId::GamePage, [](const Inputs&) { return GameParameters{.Source = "Playtest"}; }},
    {PageId::RatePopup, [](const Inputs& in) { return RateRequest{in.Flag(0)}; }},
    {PageId::LotteryPopup, [](const Inputs& in) { return LotteryRequest{in.Number(0)}; }},
    {PageId::DialoguePopup, [](const Inputs& in) { return DialogueRequest{in.Number(0)}; }},
    {PageId::AssetPopup,
     [](const Inputs& in) {
         // Without a number, or with 0, the page gets an empty PageData. Both branches name
         // Pellam::PageData because a conditional needs one type.
         return in.Number(0) ? Pellam::PageData(DialogueRequest{in.Number(0)}) : Pellam::PageData();
     }},
    {PageId::StoryBookPopup, [](const Inputs& in) { return GameData::Instance().Story.at(in.Number(0)); }},
    {PageId::CollectRewardPopup, Payout},
    {PageId::RewardBoxCollectAnimPopup, Payout},
    {PageId::RewardCollectAnimPopup, Payout},
    {PageId::QuestionContinueGamePopup,
     [](const Inputs& in) {
         return ContinueQuestion{in.Number(0), in.Number(1), in.Flag(2)};
     }},
    {PageId::KlondikeQuitPopup, [](const Inputs& in) { return KlondikeQuitQuestion{in.Number(0)}; }},
    {PageId::SynchronizePopup,  // level and coins in the cloud, then on this computer
     [](const Inputs& in) {
         // [12, 5000, 10, 300] puts level 12 with 5000 coins in the cloud and level 10 with 300
         // coins here.
         CopiesToCompare copies;
         copies.Cloud.Level = in.Number(0), copies.Cloud.Coins = in.Number(1);
         copies.Local.Level = in.Number(2), copies.Local.Coins = in.Number(3);
         return copies;
     }},
    {PageId::AssetProgressRewardPopup,  // the level, whether it is reached, then a payout's pairs
     [](const Inputs& in) {
         // [3, true, "Coin", 500] is level 3, reached, with 500 coins: From(2) lets Payout find
         // its first pair at place 0.
         return AssetProgressData{in.Number(0), in.Flag(1), Payout(in.From(2))};
     }},
    {PageId::GroupLeaderboardRewardPopup,  // the place, then a payout's pairs
     [](const Inputs& in) {
         // The record wants the payout first, while the line begins with the place.
         return RoundPrize{Payout(in.From(1)), in.Number(0)};
     }},
    {PageId::GetKlondikeToolPopup,
     [](const Inputs& in) {
         return KlondikeToolOffer{in.Text(0), in.Number(1)};
     }},
};

}  // namespace

Pellam::PageData MakePageInput(const std::string& page, const Engine::ValueList& values) {
    const auto maker = makers.find(page);
    // Looked up before the values are counted: a page with an entry gets its record even from a
    // bare `open`, filled with defaults.
    if (maker != makers.end()) return maker->second(Inputs(values));
    // A page without an entry may only be opened bare. Values for it would be lost unnoticed,
    // hence the failure below.
    if (values.empty()) return {};
    throw Driver::Failure{"page_inputs.cpp doesn't say how " + page + " gets its input"};
}
