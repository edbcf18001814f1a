#pragma once

#include <deque>
#include <map>
#include <optional>

#include "engine/widgets/particles.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/sound_button.h"
#include "game/data/records/guid_parameters.h"
#include "game/modes/game_base.h"
#include "game/tripeaks/cards/card_item.h"
#include "game/tripeaks/controls/star_progress_widget.h"
#include "game/tripeaks/controls/streak_widget.h"
#include "game/tripeaks/controls/tools.h"
#include "game/tripeaks/rules/rewards.h"
#include "game/tripeaks/rules/tri_peaks_table.h"

namespace Game {

class CardPropertyCloudLock;

// Shows a TriPeaks level. A move is the table's at once; the cards fly after it, so the next tap never waits
// for them. Every theme has a source file of its own.
class TriPeaksGame final : public GameBase {
public:
    using Pile = std::vector<CardItem*>;

    void Initial() override;
    void BeforeFirstShow() override;
    void BeforeShow() override;
    void Show() override;
    void BeforeHide() override;

    Pile DeskNodes() const { return Views(_Table->Desk()); }
    Pile WasteNodes() const { return Views(_Table->Waste()); }  // the last card is on top
    Pile StockNodes() const { return Views(_Table->Stock()); }  // the last card is drawn next
    const TriPeaksTable& Table() const { return *_Table; }
    // Whether a tap on it would play it now, or draw.
    bool CanPlay(const CardItem& card) const;

private:
    const char* LogTag() const override { return "TriPeaksGame"; }

    // ---- The level on the table (tri_peaks_game.cpp)
    bool IsPuzzle() const { return CurrentLevel().PlayMode == PlayMode::DailyPuzzle; }
    void Pause() override { ShowRightButtons(!rightButtonsBkg->ActiveSelf()); }
    void InitialController();
    void Run();
    void AdjustLayout(float height) override;
    void ShowRightButtons(bool show);

    // ---- Laying the cards out (board.cpp)
    void GenerateBoard();
    std::vector<StreakEntity> StreakStages() const;
    CardItem& AddToDesk(const CardDataPtr& data);
    CardItem& AddToStock(const CardDataPtr& data);
    CardItem& ViewOf(const CardDataPtr& data) const { return *_Views.at(data.get()); }
    Pile Views(const Cards& cards) const;

    // ---- The deal (start.cpp)
    Routine GameStartAnim();
    Routine BeginGameAddCardToStockPileAnim();
    Routine BeginGameAddCardToDeskPileAnim();
    Routine ScrollAnimBeginGame();
    void DropCard(CardItem& card, int number, float fromX);
    void TurnDealtCards();
    void FadeControls(float alpha, float seconds);
    void DealConnectedCardRope(CardItem& card);

    // ---- Boosters chosen before the level (boosters.cpp)
    void TakeBoosters();
    Routine CheckParamsTools();
    void UseBooster(const std::string& type);
    void GiveBack(const std::string& type);
    void CutCard(CardItem& card);
    void ShowChange(const StockGiven& change);
    void ShowChange(const MadeWild& change);
    void ConjureWild(CardItem& card, Vec3 place);

    // ---- Views from pools (pools.cpp)
    CardItem& GenerateCard(const CardDataPtr& data, Node& parent, CardPropertyBase* cardProperty = nullptr);
    CardPropertyBase* GenerateCardProperty(CardType cardType);
    Image& GenerateImage(const Sprite* sprite, Node& at, Vec2 size);
    void PlayParticles(CardType cardType, const Node& at);
    static std::string GenerateId();
    void ReturnCard(CardItem& card);
    void StopFlight(const CardItem& card);
    void GiveBackBoosters();
    // Clears the table: what was still under way is settled or forgotten.
    void BackToPool();
    Tween DelayInLevel(float seconds, std::function<void()> action);

    // ---- What moves change is shown one after the other (show.cpp)
    void Show(const Changes& changes);
    void ShowInTurn(const Changes& changes);
    void ShowAt(float seconds, const Change& change);
    void ShowHeldBack();
    void RefreshTable();
    void ShowArrow(CardItem& card);
    void Win();

    // ---- Playing a card of the desk (play.cpp)
    bool IsWasteAwaited() const;
    void ClickDeskCard(CardItem& card);
    void ShowChange(const Cleared& change);
    void ShowChange(const SetLoose& change);
    void LoosenRope(CardItem& card);
    void FeedStreak(const Cleared& change);
    void TakeAway(CardItem& card);
    void PutOnWaste(CardItem& card);
    void DeskAddToWastePileAnim(CardItem& card);
    void LandOnWaste(CardItem& card);
    void TidyWaste();
    void ExpectLanding(float seconds);

    // ---- What is revealed (reveal.cpp)
    void ShowChange(const Freed& change);
    void ShowChange(const Decided& change);
    void ShowChange(const Counted& change) { ViewOf(change.Card).ShowCount(); }
    void ShowChange(const Unlocked& change);
    void TurnOver(CardItem& card);
    CardItem* GetConnectedCard(const CardItem& card) const;
    void DealConnectedCard(CardItem& card);

    // ---- Combos, coins and gems (collect.cpp)
    void ShowCombo(int num) override;
    void ClearCombo() override;
    void Earn(const Change& change);
    void AddCollectedCoins(int coins);
    void SaveEarnings() const;
    void CoinsLanded(int coins);
    void CollectCoinsAnim(const Cleared& change);
    void FlyCoins(Node& from, int count, int coins);
    void FloatLabel(const std::string& text, Vec3 at);
    void CollectActivityTargetAnim(CardItem& card, int gems);
    void SetGemIcon(int count);
    void ShowChange(const StreakCompleted& change);
    Routine AnimStreakRewardCard(CardItem* card, float delay);

    // ---- Hits, clouds and bombs (obstacles.cpp)
    void ShowChange(const Hit& change);
    void ShowChange(const CloudLifted& change);
    Routine EliminateCloudAnim(CardItem* cloudCard);
    void ShowChange(const Exploded& change);
    Routine CountSeconds();

    // ---- Stock and waste (stock.cpp)
    void ClickStockCard();
    void ShowChange(const Drawn& change);
    void MissEliminateCards(const Cards& missed);
    float StockX(int index) const;
    void LandInStock(CardItem& card);
    void UpdateStockCardsPosition(float animTime);
    void StockAddToWastePileAnim(CardItem& card, float animTime);

    // ---- The buttons around them (buttons.cpp)
    std::vector<ToolButton*> GetToolButtons() override;
    void InitialTools();
    void StartTools();
    void ShowBackToolButton();
    void ShowBottomButtons();
    void HideBottomButtons();
    bool IsOutOfMoves() const;
    void CallForHelp();
    const char* WhatIsLeft() const;
    Routine AnimHelpCalls();
    void Beckon(YQButton& button);
    void WildCardToolTip(bool show);

    // ---- Wide boards (scroll.cpp)
    float BoardX() const;
    void FollowCards();
    void ShowScrollArrow(bool show);
    void ScrollAnimArrow(bool left, float animTime);

    // ---- New cards for the stock (add_cards.cpp)
    void AnnounceStockCards(const Changes& changes);
    void ShowChange(const TurnedIntoStock& change);
    Routine DeskAddCardToStockPileAnim(CardItem* addCard, Pile cards, RoutineHandle before);
    void ShowChange(const StockAdded& change);
    Routine AddCardToStockPileAnim(Pile cards);
    void DealIntoStock(CardItem& card, const Node& from, float flight);
    void AddThreeCards();

    // ---- Tools (use_tools.cpp)
    void UseWildCard(int cost);
    void ShowChange(const WildPlayed& change);
    void ShowChange(const RemoveCardsUsed& change);
    Routine UseRemoveCardsToolAnim();

    // ---- Undo (undo.cpp)
    bool CanTakeBack() const;
    void UseBackTool();
    void GiveBackTools(const TakenBack& answer);
    void ShowWayBack(const TakenBack::Way& way, const Node* home, float delay);
    void BackToDesk(CardItem& card, float delay);
    void LandOnDesk(CardItem& card);
    void SlideIn(CardItem& card);
    void BackToStock(CardItem& card);
    void LeaveTable(CardItem& card, const Node* home);

    // ---- Guides and hints (guides.cpp)
    GuideType Convert(const CardData& card) const;  // the guide that explains it
    void ForgetNewCards();
    bool HasGuide(GuideType kind) const;
    bool LiesOpen(const CardData& card) const;
    static bool IsGuiding();
    void CheckGuid();
    CardDataPtr FindExample(GuideType kind) const;
    void NextGuide();
    bool IsExplainedFirst(const Freed& freed, const Change* next);
    bool IsHeldBack(const CardItem& card) const { return _HeldBack && _HeldBack->Card == &card; }
    void Guide(CardItem& card, GuideType kind);
    void FirstLevelGuide();
    void ScrollLevelGuide();
    void StreakGuide();
    void UseStockCardGuide();
    void Guide(const ToolButton& tool, GuidParameters parameters);
    void UseWildGuide();
    void UseBackToolGuide();
    void UseAddCardGuide();
    void FirstLevelTip();
    Routine ShowFirstLevelTip();

    // ---- The end (end.cpp)
    void EndLevel();
    void UseWonWildCard();
    Routine GameOverAnim(bool success) override;
    std::vector<int> RemainCardCoins() const;
    Routine ShowStockCoinAnim();
    Routine GameUIAnimOut();
    LevelCompletedData GetCompletedData(const ActiveLevel& level, GameOverReason reason) override;
    int LitStars() const;
    void GiveResult(const LevelCompletedData& data) override;
    void AfterOver(const LevelCompletedData& data) override;
    void ShowPuzzleResult();

    // ---- Settings
    float cardJumpTime = 0.8f;  // a card's flight between piles
    float stockCardPadding = 20, firstStockCardXPos = -90;

    // ---- Parts of the template
    Handle<Node> rightButtonsBkg;
    Handle<SoundButton> musicButton, soundButton;
    Handle<YQButton> cardsButton, quitButton, endLevel, addThreeCard;
    Handle<AddFiveCardsButton> addFiveCardsTool;
    Handle<BackButton> backTool;
    Handle<WildButton> wildTool;
    Handle<Node> addStockCardAnimContainer, removeCardsPtcl;
    Handle<Figure> removeCardsFigure;
    Handle<Particles> removeCardsWind;
    Handle<Node> boardContent, ropeContainer, stockContainer, wasteContainer, flightContainer, poolsContainer;
    Prefab emptyCardTemplate, splitCardTemplate, ropeTemplate, imageTemplate, labelTemplate;
    struct CardProperty {
        CardType cardType{};
        Prefab overlay, particles;
        void BindFields(FieldBinder& binder) {
            binder.All("cardType, template, ptclTemplate", cardType, overlay, particles);
        }
    };
    std::vector<CardProperty> cardProperties;
    Handle<Node> scrollLeft, scrollLeftArrow, gemContainer, comboContainer;
    Handle<YQText> activityTargetNum, comboText, noMovesText;
    Handle<Image> comboSign, collectedGemIcons;
    Handle<StreakWidget> streakProgressWidget;
    Handle<StarProgressWidget> starProgressWidget;

    // ---- The level being played
    float boardScale = 0, boardY = 0;  // with the whole screen for the game
    std::optional<TriPeaksTable> _Table;
    std::map<const CardData*, CardItem*> _Views;
    std::map<const CardItem*, RoutineHandle> _Flights;  // into the stock
    Handle<CardPropertyCloudLock> _CloudLock;
    int _CollectedCoins = 0;
    float boardX = 0;  // where the board slides to
    bool showsScrollArrow = false;
    RoutineHandle addFlight, batchFlight, helpCalls;
    Tween wildTip;
    int _GemsLanded = 0;
    std::deque<std::string> _Boosters;  // whose turn has not come yet
    double _FlightsEnd = 0;             // game time at which the last card will have landed
    double _TakenBackAt = 0;            // the last move
    std::function<void()> _NextTap;     // of whoever didn't wait for the second card of a pair

    Cards _NewCards;  // that wait for their guide
    // What a card does by itself when it is freed, until its guide has closed.
    struct HeldBack {
        CardItem* Card;
        GuideType Kind;
        Changes Rest;
    };
    std::optional<HeldBack> _HeldBack;
    RoutineHandle _FirstLevelTip;

    std::optional<ObjPool> _CardPool, _SplitPool, _RopePool, _ImagePool, _LabelPool;
    std::map<CardType, ObjPool> _PropertyPools, _ParticlePools;
    TEMPLATE_FIELDS(TriPeaksGame, GameBase, cardJumpTime, stockCardPadding, firstStockCardXPos,
                    rightButtonsBkg, musicButton, soundButton, cardsButton, quitButton, endLevel,
                    addThreeCard, addFiveCardsTool, backTool, wildTool, addStockCardAnimContainer,
                    removeCardsPtcl, removeCardsFigure, removeCardsWind, boardContent, ropeContainer,
                    stockContainer, wasteContainer, flightContainer, poolsContainer, emptyCardTemplate,
                    splitCardTemplate, ropeTemplate, imageTemplate, labelTemplate, cardProperties, scrollLeft,
                    scrollLeftArrow, gemContainer, comboContainer, activityTargetNum, comboText, noMovesText,
                    comboSign, collectedGemIcons, streakProgressWidget, starProgressWidget)
};

}  // namespace Game
