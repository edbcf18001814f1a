// The buttons around stock and waste: the tools, and the way out when the stock is used up.

#include "game/data/comm_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/controls/button_motion.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr int FirstLevelWithBottomButtons = 3, FirstLevelWithWildTool = 4;
constexpr int CardsOfAPurchase = 5;

}  // namespace

std::vector<ToolButton*> TriPeaksGame::GetToolButtons() {
    return {&*addFiveCardsTool, &*backTool, &*wildTool};
}

// Whatever a tool costs is taken just before it acts. So it is asked first whether it can.
void TriPeaksGame::InitialTools() {
    const auto prepare = [this](ToolButton& tool, std::function<bool()> canAct,
                                std::function<void(int)> act) {
        // The tool's own question comes last: it reads the table, which is asked only while a game
        // is being played.
        tool.EnableUse = [this, canAct = std::move(canAct)] {
            return IsPlaying() && CanvasGroup().interactable && canAct();
        };
        // The first action answers a lack of coins with a shake; the second pays and then acts.
        // Both keep references, so the buttons have to live as long as their actions.
        tool.SetActions(
            [this, &tool](const std::string& type) {
                tool.ShakeContainer(tool.GetNode());
                LackOfCoinWhenUseTool(type);
            },
            [this, act = std::move(act)](const std::string& type, int cost) {
                AfterUseTool(type, cost);
                act(cost);
            });
    };
    // Cards can be bought only once the stock is used up.
    prepare(
        *addFiveCardsTool, [this] { return _Table->Stock().empty(); },
        [this](int) { Show(_Table->AddStockCards(CardsOfAPurchase)); });
    prepare(
        *backTool, [this] { return CanTakeBack(); }, [this](int) { UseBackTool(); });
    // While a card is still awaited on the waste, the wild card has to wait too.
    prepare(
        *wildTool, [this] { return !IsWasteAwaited() && _Table->CanUseWild(); },
        [this](int cost) { UseWildCard(cost); });
    addThreeCard->AddListener([this] { AddThreeCards(); });
}

void TriPeaksGame::StartTools() {
    Tweens::Kill(*removeCardsPtcl);
    removeCardsPtcl->SetActive(false);  // the last level may have been left while it swept
    for (ToolButton* tool : _ToolButtons) tool->StartNew(GamePlay->CurrentActiveLevel);
    // These start hidden. ShowBackToolButton and ShowBottomButtons bring back the undo, the five
    // cards and the way out when they are of use.
    for (YQButton* button :
         std::initializer_list<YQButton*>{&*backTool, &*addThreeCard, &*addFiveCardsTool, &*endLevel})
        button->SetActive(false, false);
    const UserInfo& user = UserInfo::Instance();
    // Shown from level 4 on, or earlier if the player has already had its guide.
    wildTool->SetActive(user.Level() >= FirstLevelWithWildTool || user.HasGuid(GuideType::UseWild), false);
}

// ---- which of them are there

void TriPeaksGame::ShowBackToolButton() {
    // No undo on level 1 until it has been completed once, even if the table could take a move
    // back.
    const bool isFirstGame = CurrentLevel().LevelNumber() == 1 && !CurrentLevel().SaveData->Completed;
    ButtonAnimZoom(*backTool, _Table->CanUndo() && !isFirstGame);
}

void TriPeaksGame::ShowBottomButtons() {
    // Comes before the early return, so tips and help calls are also brought up to date when the
    // buttons go away.
    CallForHelp();
    if (_Table->IsWon() || !_Table->Stock().empty()) return HideBottomButtons();
    const bool knowsButtons = UserInfo::Instance().Level() >= FirstLevelWithBottomButtons;
    if (knowsButtons) AddCardBtnAnim(*addFiveCardsTool, true, 0.4f);
    // Below level 3 the way out shows only when no move is left, and the five cards aren't
    // offered.
    if (knowsButtons || IsOutOfMoves()) ButtonAnimFade(*endLevel, true, 0.8f, 1);
}

void TriPeaksGame::HideBottomButtons() {
    ButtonAnimFade(*endLevel, false, 0.3f, 0);
    AddCardBtnAnim(*addFiveCardsTool, false, 0.4f);
}

// ---- calling for attention

bool TriPeaksGame::IsOutOfMoves() const {
    return IsPlaying() && !_Table->IsWon() && _Table->Stock().empty() && _Table->PlayableCards().empty();
}

void TriPeaksGame::CallForHelp() {
    constexpr int nearlyFull = 2;
    // With a total of 10 and 8 reached, 2 are missing and the tip may show. Out of moves it stays
    // away, as the help calls then beckon with the wild tool themselves.
    const int missing = streakProgressWidget->Total() - streakProgressWidget->Current();
    WildCardToolTip(streakProgressWidget->IsActive() && missing <= nearlyFull && !IsOutOfMoves());
    if (!IsOutOfMoves()) {
        // A move has turned up again, so the endless routine is stopped and its mask removed.
        helpCalls.Stop();
        ClearToolButtonMask();
    } else if (helpCalls.Ended()) {
        // Started only if none is running; otherwise repeated calls would begin the wait anew or
        // beckon twice.
        helpCalls = StartInLevel(AnimHelpCalls());
    }
}

// The first case that fits wins: a free wild card that can be used, then no way back, then whether
// the five cards are on offer.
const char* TriPeaksGame::WhatIsLeft() const {
    const bool hasWild = UserInfo::Instance().GetFreeToolTimes(wildTool->ToolType()) > 0;
    if (hasWild && wildTool->EnableUse()) return "txtNoMovesButWild";
    if (!backTool->EnableUse()) return "txtNoMovesNoWayBack";
    return addFiveCardsTool->ActiviSelf() ? "txtNoMovesAnyWay" : "txtNoMoves";
}

// Without a move left, a text says what could still help; it stands out and hops in turn, and last the way
// out.
Routine TriPeaksGame::AnimHelpCalls() {
    constexpr float first = 1.8f, next = 0.3f, again = 3;
    co_await Seconds(first);
    co_await Until([] { return !IsGuiding(); });
    // The way out is part of it in any case. Which tools stand out is settled once here and stays
    // so while the routine runs.
    std::vector<YQButton*> helpful{&*endLevel};
    for (ToolButton* tool : _ToolButtons)
        if (tool->EnableUse()) helpful.push_back(tool);
    noMovesText->SetLocalizationText(WhatIsLeft());
    SetToolButtonMask(helpful);
    // Has no end of its own; CallForHelp stops it. The long wait after each round also lets the
    // game go on if all buttons were skipped.
    for (;;) {
        for (YQButton* button :
             std::initializer_list<YQButton*>{&*addFiveCardsTool, &*wildTool, &*backTool, &*endLevel}) {
            if (!button->ActiviSelf() || !button->Interactable()) continue;
            Beckon(*button);
            co_await Seconds(next);
        }
        co_await Seconds(again);
    }
}

void TriPeaksGame::Beckon(YQButton& button) {
    // A button that is still moving is left alone, so hops don't pile up.
    if (Tweens::Any(button.GetNode())) return;
    if (&button == &*wildTool) return wildTool->AnimUI(true);
    ButtonAnimHop(button);
}

// The wild card reminds of itself when a row is nearly full and nothing fits.
void TriPeaksGame::WildCardToolTip(bool show) {
    constexpr float delay = 1.5f;
    // Each call drops the waiting tip, so the 1.5 seconds count from the latest one.
    wildTip.Kill();
    if (!wildTool->ActiviSelf()) return;
    if (!show || _Table->IsWon() || !_Table->PlayableCards().empty()) return wildTool->AnimUI(false);
    wildTip = DelayInLevel(delay, [this] {
        // Asked again, since the game may have ended or the tool may have gone during the delay.
        if (!IsPlaying() || !wildTool->ActiviSelf()) return;
        CommHelper::PlayAudio(ResPath::WildCardTip);
        wildTool->AnimUI(true);
    });
}

}  // namespace Game
