/*
 * Carries the TriPeaks page through its life, from pools and button handlers made once to the
 * level set up at every show. The table is cleared before the page is shown and again before it is
 * hidden, so each level starts from an empty one. Showing it resets the counts, takes the boosters
 * and lays out the board, and then hands over to the base class. Scale and height of the board are
 * noted before the first show, and the layout is worked out from them.
 */
#include "game/tripeaks/view/tri_peaks_game.h"

#include "engine/host/application.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/card_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"

namespace Game {

COMPONENT(TriPeaksGame)

namespace {

constexpr int ShowStreakMinLevel = 3;
constexpr int CardViews = 52;  // made before the first level

}  // namespace

void TriPeaksGame::Initial() {
    CardManager::Instance().Initial();
    _CardPool.emplace(emptyCardTemplate, CardViews, &*poolsContainer);
}

void TriPeaksGame::BeforeFirstShow() {
    GameBase::BeforeFirstShow();
    boardScale = boardContent->LocalScale().x;
    boardY = boardContent->LocalPosition().y;
    InitialController();
}

void TriPeaksGame::InitialController() {
    // Unlike the card pool, these start empty and make their objects when first asked.
    _ImagePool.emplace(imageTemplate, 0, &*poolsContainer);
    _LabelPool.emplace(labelTemplate, 0, &*poolsContainer);
    _RopePool.emplace(ropeTemplate, 0, &*poolsContainer);
    _SplitPool.emplace(splitCardTemplate, 0, &*poolsContainer);

    InitialTools();
    endLevel->AddListener([this] { EndLevel(); });
    quitButton->AddListener([this] { EndLevel(); });
    cardsButton->AddListener([this] {
        ShowRightButtons(false);
        PopupManager::Instance().Enqueue(PageId::PauseInGamePopup);
    });
    soundButton->AddListener([this] { soundButton->SetStatus(CommHelper::SwitchSound()); });
    musicButton->AddListener([this] { musicButton->SetStatus(CommHelper::SwitchMusic()); });

    // The handler can outlive the page, so it holds a Handle and tests it before giving back the
    // boosters.
    Application::OnQuit([game = Handle<TriPeaksGame>(this)] {
        if (game) game->GiveBackBoosters();
    });
    MessageHub& messages = MessageHub::Instance();
    messages.AddListener(MessageId::EndLevel, [game = Handle<TriPeaksGame>(this)](const Args&) {
        if (game->IsPlaying()) game->EndLevel();
    });
    messages.AddListener(MessageId::ChangeCardSkin, [game = Handle<TriPeaksGame>(this)](const Args&) {
        for (const auto& [data, card] : game->_Views) card->RenewUI();
    });
    // However a guide has closed, the level goes on.
    PopupManager::Instance().AfterAllClose += [game = Handle<TriPeaksGame>(this)] {
        if (!game || !game->IsPlaying()) return;
        // What was held back goes first, since it can free cards that need a guide themselves.
        game->ShowHeldBack();
        game->NextGuide();
        game->FirstLevelTip();
    };
}

void TriPeaksGame::BeforeShow() {
    BackToPool();
    GameBase::BeforeShow();
    streakProgressWidget->Begin(GamePlay->CurrentActiveLevel);
}

void TriPeaksGame::Show() {
    Run();
    GameBase::Show();
}

void TriPeaksGame::BeforeHide() {
    GameBase::BeforeHide();
    BackToPool();
}

void TriPeaksGame::Run() {
    // ShowInTurn reports to the cloud lock whenever this is set, so the last level's must be
    // forgotten before the new board is laid out.
    _CloudLock = nullptr;
    _CollectedCoins = 0;
    CurrentLevel().SetTargetCount(0);
    SetGemIcon(0);
    const int level = UserInfo::Instance().Level();
    menuButton->SetActive(level > 1, false);
    streakProgressWidget->GetNode().SetActive(level >= ShowStreakMinLevel);
    StartTools();
    ShowRightButtons(false);
    TakeBoosters();
    GenerateBoard();
}

// The board gives up as much at its lower edge.
void TriPeaksGame::AdjustLayout(float height) {
    GameBase::AdjustLayout(height);
    constexpr float tallestBoard = 1064;
    // With a height of 106.4 the board shrinks to 0.9 of boardScale and moves up by 53.2. Both
    // start from the noted values, not the current ones, so repeated calls don't add up.
    boardContent->SetLocalScale(boardScale * (1 - height / tallestBoard));
    boardContent->SetLocalPosition({boardContent->LocalPosition().x, boardY + height / 2});
}

// Pause calls this with the opposite of what is shown. The buttons take their status from the
// user's settings each time, so the panel opens up to date.
void TriPeaksGame::ShowRightButtons(bool show) {
    musicButton->SetStatus(UserInfo::Instance().IsMusicOn);
    soundButton->SetStatus(UserInfo::Instance().IsSoundOn);
    rightButtonsBkg->SetActive(show);
}

}  // namespace Game
