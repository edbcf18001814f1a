/*
 * Sets up the screen once and lays out a fresh game each time it is shown. The table holds the
 * rules and the state, while cards holds one view for each card Id and is reused from game to
 * game. BeforeFirstShow builds the views, pools and listeners; BeforeShow calls Run, which clears
 * what the last game left moving and has GenerateBoard deal anew. Touches on cards, tools and
 * buttons come back to methods of KlondikeGame.
 */
#include "game/klondike/view/klondike_game.h"

#include "engine/host/application.h"
#include "engine/scene/game_time.h"
#include "engine/scene/templates.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/card_manager.h"
#include "game/data/page_id.h"
#include "game/rewards/owed_rewards.h"

namespace Game {

COMPONENT(KlondikeGame)

namespace {

constexpr int DeckSize = 52;

}  // namespace

// ---- once

void KlondikeGame::Initial() {
    CardManager::Instance().Initial();
}

void KlondikeGame::BeforeFirstShow() {
    GameBase::BeforeFirstShow();
    helpButton->AddListener([] { PopupManager::Instance().Enqueue(PageId::KlondikeHelpPopup); });
    InitialController();
}

void KlondikeGame::InitialController() {
    _GhostPool.emplace(emptyCardTemplate, 0, &*poolsContainer);
    scoreLabel = Templates::Create<YQText>(scoreAnimTemplate, *flightContainer);
    scoreLabel->CanvasGroup().alpha = 0;
    _CardPtclPool.emplace(wasteCardPtclTemplate, 0, &*poolsContainer);
    // The place in cards has to equal the card's Id, since the view of a card is looked up as
    // cards[Id].
    for (int id = 0; id < DeckSize; ++id) {
        auto& card = Templates::Create<NormalCardItem>(emptyCardTemplate, *stockPileContainerLeft);
        card.SetClick([this](NormalCardItem& tapped) { Click(tapped); });
        card.BeginDrag = [this](NormalCardItem& held, const PointerEvent& event) {
            OnBeginDrag(held, event);
        };
        card.Drag = [this](NormalCardItem&, const PointerEvent& event) { OnDrag(event); };
        card.EndDrag = [this](NormalCardItem& held, const PointerEvent&) { OnEndDrag(held); };
        cards.push_back(card);
    }
    recycleButton->AddListener([this] { ClickStockLeft(); });
    Application::OnQuit([this] { PayOnQuit(); });
    InitialTools();
}

std::vector<ToolButton*> KlondikeGame::GetToolButtons() {
    return {&*magicTool, &*shuffleTool, &*hintTool, &*reverseTool};
}

void KlondikeGame::InitialTools() {
    const auto shortOfCoin = [this](const std::string& type) { LackOfCoinWhenUseTool(type); };
    // Only the bought tools report their use through AfterUseTool; hint and undo act without it.
    magicTool->SetActions(shortOfCoin, [this](const std::string& type, int cost) {
        AfterUseTool(type, cost);
        StartInLevel(UseMagicTool());
    });
    shuffleTool->SetActions(shortOfCoin, [this](const std::string& type, int cost) {
        AfterUseTool(type, cost);
        StartInLevel(UseShuffleTool());
    });
    hintTool->SetActions(shortOfCoin, [this](const std::string&, int) { UseHintTool(); });
    reverseTool->SetActions(shortOfCoin, [this](const std::string&, int) { UseReverseTool(); });
    MessageHub::Instance().AddListener(
        MessageId::KlondikeLongReverse, [game = Handle<KlondikeGame>(this)](const Args&) {
            // ReverseTool sends this when a long press ends. It is ignored while touches are off
            // or a card is held.
            if (!game->TakesTouches() || !game->_CurrentCards.empty()) return;
            for (NormalCardItem* card : game->CardsOf(KlondikeTable::FirstColumn, KlondikeTable::FirstWaste))
                card->Settle();
        });
}

// ---- every game

void KlondikeGame::BeforeShow() {
    GameBase::BeforeShow();
    Run();
}

void KlondikeGame::BeforeHide() {
    GameBase::BeforeHide();
    EndLevelRoutines();
    // A held undo runs the time at double speed, which must not last beyond this page.
    GameTime::SetScale(1);
}

void KlondikeGame::Run() {
    // Stopped first, so that no routine of the last game starts new tweens behind the clean-up.
    EndLevelRoutines();
    for (Node* part : {&*autoCompleted, &*gameSuccessShape}) {
        Tweens::Kill(*part);
        part->SetActive(false);
    }
    for (ToolButton* tool : _ToolButtons) tool->StartNew(GamePlay->CurrentActiveLevel);
    for (std::optional<ObjPool>* pool : {&_GhostPool, &_CardPtclPool}) {
        // An object goes back to its pool without its tween, which could otherwise still move it
        // at its next use.
        for (Node* object : (*pool)->GetUsingObjects()) Tweens::Kill(*object);
        (*pool)->BackToPool();
    }
    Tweens::Kill(scoreLabel->GetNode());
    scoreLabel->CanvasGroup().alpha = 0;
    _CurrentCards.clear();
    GenerateBoard();
}

void KlondikeGame::GenerateBoard() {
    // Dealt before the views are filled, as each takes its Number from the card of the same Id.
    table = KlondikeTable(CurrentLevel().CardNumbers);
    for (int id = 0; id < DeckSize; ++id) {
        auto data = std::make_shared<CardData>();
        data->SerialNo = id;
        data->CardType = CardType::Common;
        data->Number = table.Find(id).Number;
        cards[id]->GetNode().name = std::to_string(data->Number);
        cards[id]->Init(std::move(data));
    }
    FollowTable();
    for (const auto& card : cards) card->Settle();
    for (int pile = 0; pile < KlondikeTable::PileCount; ++pile) TidyPile(pile);
    currentCoinText->SetText("0");
    // A new object for each game: the old one may still be with the popup that AfterOver gave it
    // to, and Earn would overwrite its coins.
    earned = std::make_shared<CollectRewardContext>("", Rewards(), "");
    OwedRewards::Instance().Owe(earned);
    StartInLevel(GameStartAnim());
}

Node& KlondikeGame::Holder(int pile) const {
    if (pile == KlondikeTable::Stock) return *stockPileContainerLeft;
    if (pile == KlondikeTable::ExplicitStock) return *stockPileContainerRight;
    return pile < KlondikeTable::FirstWaste ? *deskCardsContainer.at(pile - KlondikeTable::FirstColumn)
                                            : *wastePileContainer.at(pile - KlondikeTable::FirstWaste);
}

// A covered card takes half as much room as an open one.
int KlondikeGame::PaddingOf(int pile) const {
    const auto& items = table.Pile(pile).Items;
    int halves = 0;
    // The last card is left out, as nothing lies on it. Six covered and five open cards make 6 + 4
    // * 2 = 14 halves, so the padding is at most columnLength / 7.
    for (size_t i = 0; i + 1 < items.size(); ++i) halves += items[i].IsShow ? 2 : 1;
    // An empty pile or a single card gives 0 halves, which must not become the divisor.
    return halves == 0 ? cardPadding : std::min(cardPadding, 2 * columnLength / halves);
}

KlondikeGame::Cards KlondikeGame::CardsOf(int firstPile, int lastPile) const {
    Cards views;
    for (int pile = firstPile; pile < lastPile; ++pile)
        for (const KlondikeCard& card : table.Pile(pile).Items) views.push_back(&*cards[card.Id]);
    return views;
}

}  // namespace Game
