// What a new player is shown: what to do next, and what cards of a new kind do.

#include <algorithm>

#include "framework/core/reports/log.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/tripeaks/controls/button_motion.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr float Soon = 0.5f, Hesitation = 2;  // seconds
constexpr int LevelsWithTips = 5;

// These can't be answered with a touch of the card.
bool IsOnlyRead(GuideType kind) {
    return kind == GuideType::Key || kind == GuideType::Lock || kind == GuideType::Balloon ||
           kind == GuideType::LockAndCloud;
}

// Room for what stands out over the card.
float MarginY(GuideType kind) {
    switch (kind) {
        case GuideType::Obstacle:
            return 10;
        case GuideType::TimeBomb:
        case GuideType::StepBomb:
            return 30;
        case GuideType::LockAndCloud:
            return 60;
        default:
            return 0;
    }
}

// What a card does by itself as soon as it lies free.
bool HappensByItself(const Change& change) {
    return std::holds_alternative<TurnedIntoStock>(change) || std::holds_alternative<Unlocked>(change) ||
           std::holds_alternative<Decided>(change);
}

}  // namespace

GuideType TriPeaksGame::Convert(const CardData& card) const {
    if (card.CardType != CardType::Common) return static_cast<GuideType>(card.CardType);
    if (_Table->Coins(card) > 0) return GuideType::CoinCard;
    return _Table->Gems(card) > 0 ? GuideType::GemCard : GuideType::Common;
}

bool TriPeaksGame::HasGuide(GuideType kind) const {
    const auto& kinds = CurrentLevel().Config.GuideTypeList;
    return std::find(kinds.begin(), kinds.end(), kind) != kinds.end() && !UserInfo::Instance().HasGuid(kind);
}

bool TriPeaksGame::LiesOpen(const CardData& card) const {
    return _Table->IsFree(card) && _Table->IsInView(card);
}

bool TriPeaksGame::IsGuiding() {
    return PopupManager::Instance().CheckPopupInQueue(PageId::GuidPopup);
}

void TriPeaksGame::ForgetNewCards() {
    _NewCards.clear();
    _HeldBack.reset();
}

// ---- when a guide is due

// The level has been dealt. Who is told how to begin hears of cards only as they come.
void TriPeaksGame::CheckGuid() {
    _NewCards.clear();
    for (const GuideType kind : CurrentLevel().Config.GuideTypeList) {
        if (kind == GuideType::CollectCard) return FirstLevelGuide();
        if (UserInfo::Instance().HasGuid(kind)) continue;
        if (kind == GuideType::Scroll) return ScrollLevelGuide();
        if (const CardDataPtr card = FindExample(kind)) _NewCards.push_back(card);
    }
    NextGuide();
}

// An open card of the kind, if possible one that can be taken at once.
CardDataPtr TriPeaksGame::FindExample(GuideType kind) const {
    CardDataPtr example;
    for (const CardDataPtr& card : _Table->Desk())
        if (Convert(*card) == kind && LiesOpen(*card) && (!example || _Table->CanPlay(*card))) example = card;
    return example;
}

// One at a time, so that each is still true when its turn comes.
void TriPeaksGame::NextGuide() {
    if (!IsPlaying() || !CanvasGroup().interactable || IsGuiding()) return;
    if (_HeldBack) return Guide(*_HeldBack->Card, _HeldBack->Kind);
    std::erase_if(_NewCards, [](const CardDataPtr& card) { return card->Category != CardCategory::Desk; });
    const auto next = std::find_if(_NewCards.begin(), _NewCards.end(), [&](const CardDataPtr& card) {
        return HasGuide(Convert(*card)) && LiesOpen(*card) && !ViewOf(card).Waits();
    });
    if (next != _NewCards.end()) {
        const CardDataPtr card = *next;
        _NewCards.erase(next);
        return Guide(ViewOf(card), Convert(*card));
    }
    UseAddCardGuide();
    if (IsGuiding() || _Table->Combo() == 0) return;
    if (!_Table->PlayableCards().empty()) return StreakGuide();
    UseWildGuide();
    if (!IsGuiding()) UseStockCardGuide();
}

// Answers whether the rest of the changes has to wait until the player knows what the freed card does.
bool TriPeaksGame::IsExplainedFirst(const Freed& freed, const Change* next) {
    const bool changesItself = next && HappensByItself(*next);
    const GuideType kind =
        changesItself && std::holds_alternative<Decided>(*next) ? GuideType::Random : Convert(*freed.Card);
    if (!HasGuide(kind) || _Table->IsWon()) return false;
    if (!changesItself) {
        _NewCards.push_back(freed.Card);
        return false;
    }
    if (!_Table->IsInView(*freed.Card)) return false;
    _HeldBack = HeldBack{&ViewOf(freed.Card), kind, {}};
    return true;
}

// ---- the guides

// One card speaks for all of its kind.
void TriPeaksGame::Guide(CardItem& card, GuideType kind) {
    const bool answers = IsHeldBack(card) || CanPlay(card);
    const CardItem* partner = kind == GuideType::Connected ? GetConnectedCard(card) : nullptr;
    ExtensionMethod::Guide({.GuideType = kind,
                            .GuideTarget = card.GetNode(),
                            .AlsoLit = partner ? Handle<Node>(partner->GetNode()) : nullptr,
                            .ShowBtn = IsOnlyRead(kind) || !answers,
                            .ShowArrow = true,
                            .Delay = cardJumpTime,
                            .ExtraX = 5,
                            .ExtraY = MarginY(kind)},
                           true);
}

// The rule of the game. Whoever left before he had won is told again.
void TriPeaksGame::FirstLevelGuide() {
    const Cards playable = _Table->PlayableCards();
    if (playable.empty()) return;
    const GuidParameters guide{.GuideType = GuideType::CollectCard,
                               .GuideTarget = ViewOf(playable.front()).GetNode(),
                               .AlsoLit = ViewOf(_Table->Waste().back()).GetNode(),
                               .ShowArrow = true,
                               .Delay = Soon,
                               .ExtraX = 5,
                               .ExtraY = 5};
    if (!ExtensionMethod::Guide(guide, true)) PopupManager::Instance().Enqueue(PageId::GuidPopup, guide);
}

void TriPeaksGame::ScrollLevelGuide() {
    ExtensionMethod::Guide({.GuideType = GuideType::Scroll,
                            .GuideTarget = scrollLeftArrow,
                            .ShowBtn = true,
                            .Delay = Soon,
                            .ExtraX = 5,
                            .ExtraY = -16},
                           true);
}

// One more card, and the row is full.
void TriPeaksGame::StreakGuide() {
    const StreakWidget& streak = *streakProgressWidget;
    if (!HasGuide(GuideType::Streak) || !streak.IsActive() || streak.Total() != streak.Current() + 1) return;
    const Cards& stock = _Table->Stock().empty() ? _Table->Waste() : _Table->Stock();
    ExtensionMethod::Guide({.GuideType = GuideType::Streak,
                            .GuideTarget = streak.GetNode(),
                            .LeftFree = {ViewOf(stock.back()).GetNode()},
                            .ShowBtn = true,
                            .Delay = Soon,
                            .ExtraX = 40},
                           true);
}

void TriPeaksGame::UseStockCardGuide() {
    if (!HasGuide(GuideType::UseStockCard) || !_Table->CanDraw()) return;
    ExtensionMethod::Guide({.GuideType = GuideType::UseStockCard,
                            .GuideTarget = ViewOf(_Table->Stock().back()).GetNode(),
                            .ShowArrow = true,
                            .Delay = cardJumpTime,
                            .ExtraX = 5,
                            .ExtraY = -5},
                           true);
}

// Of a tool, which is there to be tried: the first use is a gift.
void TriPeaksGame::Guide(const ToolButton& tool, GuidParameters parameters) {
    UserInfo& user = UserInfo::Instance();
    const std::string type = tool.ToolType();
    if (user.GetFreeToolTimes(type) == 0) {
        user.AddFreeTool(type, 1);
        ExtensionMethod::ReportRewardEvent(LogTag(), {{type, 1}}, EnumName(parameters.GuideType),
                                           "新手引导奖励");
    }
    parameters.ShowArrow = true;
    ExtensionMethod::Guide(parameters, true);
}

void TriPeaksGame::UseWildGuide() {
    if (!HasGuide(GuideType::UseWild) || !_Table->CanUseWild()) return;
    ButtonAnimZoom(*wildTool, true);
    Guide(*wildTool, {.GuideType = GuideType::UseWild,
                      .GuideTarget = wildTool->GetNode(),
                      .Delay = cardJumpTime,
                      .ExtraX = 12,
                      .ExtraY = 25});
}

// A card was drawn although another one fitted.
void TriPeaksGame::UseBackToolGuide() {
    if (!IsPlaying() || !backTool->ActiviSelf() || UserInfo::Instance().HasGuid(GuideType::Back)) return;
    Guide(*backTool, {.GuideType = GuideType::Back,
                      .ShapeType = GuideShapeType::Circle,
                      .GuideTarget = backTool->GetNode(),
                      .Delay = Soon,
                      .ExtraR = 4});
}

void TriPeaksGame::UseAddCardGuide() {
    if (!IsOutOfMoves() || !_Flights.empty() || !addFiveCardsTool->ActiviSelf() ||
        UserInfo::Instance().HasGuid(GuideType::UseAddFive))
        return;
    Guide(*addFiveCardsTool, {.GuideType = GuideType::UseAddFive,
                              .GuideTarget = addFiveCardsTool->GetNode(),
                              .Delay = Soon,
                              .ExtraX = 5,
                              .ExtraY = 5});
}

// ---- hints

// A beginner who hesitates sees arrows over all that can be done.
void TriPeaksGame::FirstLevelTip() {
    _FirstLevelTip.Stop();
    if (UserInfo::Instance().Level() > LevelsWithTips) return;
    if (!_Table->Stock().empty()) ViewOf(_Table->Stock().back()).AnimArrow(false);
    _FirstLevelTip = StartInLevel(ShowFirstLevelTip());
}

Routine TriPeaksGame::ShowFirstLevelTip() {
    co_await Seconds(Hesitation);
    if (!IsPlaying() || IsGuiding()) co_return;
    const Pile playable = Views(_Table->PlayableCards());
    for (CardItem* card : playable) card->AnimArrow(true);
    if (playable.empty() && _Table->CanDraw()) ViewOf(_Table->Stock().back()).AnimArrow(true);
}

}  // namespace Game
