#pragma once

#include <map>
#include <optional>

#include "framework/core/obj_pool.h"
#include "framework/ui/sound_button.h"
#include "game/modes/game_base.h"
#include "game/tripeaks/cards/card_item.h"
#include "game/tripeaks/controls/streak_widget.h"
#include "game/tripeaks/rules/rewards.h"
#include "game/tripeaks/rules/rules.h"

namespace Game {

class CardPropertyCloudLock;

// The table on which TriPeaks levels are played. It shows what the rules say: a play counts at once, and the
// cards fly after it, so the next tap never waits for them. Every theme has a source file of its own.
class TriPeaksGame final : public GameBase {
public:
    using Pile = std::vector<CardItem*>;

    // Boosters are offered before a level as soon as the deal knows what they do.
    static constexpr bool PlaysBoosters = false;

    void Initial() override;
    void BeforeFirstShow() override;
    void BeforeShow() override;
    void Show() override;
    void BeforeHide() override;

    const Pile& DeskNodes() const { return _DeskNodes; }
    const Pile& WasteNodes() const { return _WasteNodes; }  // the last card is on top
    const Pile& StockNodes() const { return _StockNodes; }  // the last card is drawn next
    // Whether a tap on it would play it now, or draw.
    bool CanPlay(const CardItem& card) const;

private:
    const char* LogTag() const override { return "TriPeaksGame"; }

    // ---- The level on the table (tri_peaks_game.cpp)
    std::vector<ToolButton*> GetToolButtons() override;
    void Pause() override { ShowRightButtons(!rightButtonsBkg->ActiveSelf()); }
    void InitialController();
    void Run();
    void SetUIsInteratable(bool interatable);
    void ShowRightButtons(bool show);

    // ---- Laying the cards out (board.cpp)
    void GenerateBoard();
    void InitialDeskCards(const LevelData& level);
    void InitialWasteCards(const LevelData& level);
    void InitialStockCards(const LevelData& level);
    CardItem& AddToDesk(const CardDataPtr& data);
    void DealNumber(CardData& data);
    int GetANumber();
    void DealCoinCards();
    void DealTargetCards();
    void DeskCardAnimArrow();

    // ---- The deal (start.cpp)
    Routine GameStartAnim();
    Routine HurryOnTouch();
    Routine BeginGameAddCardToStockPileAnim();
    Routine BeginGameAddCardToDeskPileAnim();
    Routine ScrollAnimBeginGame();
    void TurnDealtCards();
    void FadeControls(float alpha, float seconds);
    void DealConnectedCardRope(CardItem& card);

    // ---- Views from pools (pools.cpp)
    CardItem& GenerateCard(const CardDataPtr& data, Node& parent, CardPropertyBase* cardProperty = nullptr,
                           const CardItem::Board* board = nullptr);
    CardPropertyBase* GenerateCardProperty(CardType cardType);
    Image& GenerateImage(const Sprite* sprite, Node& at, Vec2 size);
    void PlayParticles(CardType cardType, const Node& at);
    static std::string GenerateId();
    void ReturnCard(CardItem& card);
    // Clears the table: what was still under way is settled or forgotten.
    void BackToPool();
    // What runs for this level, and ends with it.
    RoutineHandle StartInLevel(Routine routine);
    void DelayInLevel(float seconds, std::function<void()> action);

    // ---- Playing a card of the desk (play.cpp)
    void ClickDeskCard(CardItem& card);
    Rules::Match CanEliminate(const CardItem& desk) const;
    void AddStep(const CardItem* except);
    void AfterMove();
    void Eliminate(CardItem& card, bool isNumber2);
    void TakePartnerAlong(CardItem& card, CardItem& partner);
    void LoosenRope(CardItem& card);
    void FeedStreak(const CardItem& card, bool isNumber2);
    void CutBalloons();
    void AfterEliminateDeskCard(CardItem& card);
    void AddToWastePile(CardItem& card);
    void DeskAddToWastePileAnim(CardItem& card);
    void LandOnWaste(CardItem& card);
    void TidyWaste();
    void ExpectLanding(float seconds);
    Pile GetActiveCards() const;
    void Win();

    // ---- What is revealed (reveal.cpp)
    void CheckCardsStatus(const std::vector<int>& serials);
    void FlipUp(CardItem& card);
    void TurnOver(CardItem& card);
    void DecideRandomCard(CardItem& card);
    void PairKeyAndLock(CardItem& item);
    CardItem* GetConnectedCard(const CardItem& card) const;
    void DealConnectedCard(CardItem& card);

    // ---- Combos, coins and gems (collect.cpp)
    void ShowCombo(int num) override;
    void ClearCombo() override;
    void AddCollectedCoins(int coins);
    void CollectCoinsAnim(CardItem& card, int comboCoins);
    void FlyCoins(Node& from, int count, int coins);
    void FloatLabel(const std::string& text, Vec3 at);
    void CollectActivityTargetAnim(CardItem& card);
    void SetGemIcon(int count);
    void GiveStreakReward(const StreakEntity& reward);
    Routine AnimStreakRewardCard(CardItem* card, float delay);

    // ---- Hits, clouds and bombs (obstacles.cpp)
    void EliminateObstacleAnim(CardItem& card, CardType kind);
    void LiftCloud();
    Routine EliminateCloudAnim(CardItem* cloudCard);
    void EliminateStockCards(int count, CardItem& bombCard);

    // ---- Stock and waste (stock.cpp)
    bool CanDraw() const;
    void ClickStockCard();
    void UseStockCard();
    void MissEliminateCards(const Pile& missed);
    float CalculateStockCardPosX(int index) const;
    void UpdateStockCardsPosition(float animTime);
    void AddToStock(CardItem& card, int position);
    void StockAddToWastePileAnim(CardItem& card, float animTime);
    void ShowBottomButtons();
    void HideBottomButtons();

    // ---- Wide boards (scroll.cpp)
    bool IsInView(const CardItem& card) const;
    float BoardX() const;
    void CheckNeedMoveGameBoard();
    void RefreshView();

    // ---- New cards for the stock (add_cards.cpp)
    CardDataPtr GenerateStockCardData(CardType cardType);
    void FlipUpAddCard(CardItem& item);
    Routine DeskAddCardToStockPileAnim(CardItem* addCard, std::vector<CardDataPtr> cards,
                                       RoutineHandle before);

    // ---- The end (end.cpp)
    void EndLevel();
    Routine GameOverAnim(bool success) override;
    Routine ShowStockCoinAnim();
    Routine GameUIAnimOut();
    LevelCompletedData GetCompletedData(const ActiveLevel& level, GameOverReason reason) override;
    void AfterOver(const LevelCompletedData& data) override;

    Rules::Cards Desk() const;  // the records of the desk cards
    CardItem* ViewOf(const CardDataPtr& data) const;
    CardItem* DeskCard(int serialNo) const;

    // ---- Settings
    float cardJumpTime = 0.8f;  // a card's flight between piles
    float stockCardPadding = 20, firstStockCardXPos = -90;

    // ---- Parts of the template
    Handle<Node> rightButtonsBkg;
    Handle<SoundButton> musicButton, soundButton;
    Handle<YQButton> cardsButton, quitButton, endLevel;
    Handle<Node> boardContent, ropeContainer, stockContainer, wasteContainer, flightContainer, poolsContainer;
    Prefab emptyCardTemplate, ropeTemplate, imageTemplate, labelTemplate;
    struct CardProperty {
        CardType cardType{};
        Prefab overlay, particles;
        void BindFields(FieldBinder& binder) {
            binder.All("cardType, template, ptclTemplate", cardType, overlay, particles);
        }
    };
    std::vector<CardProperty> cardProperties;
    Handle<Node> scrollLeft, gemContainer, comboContainer;
    Handle<YQText> activityTargetNum, comboText;
    Handle<Image> comboSign, collectedGemIcons;
    Handle<StreakWidget> streakProgressWidget;

    // ---- The level being played
    Pile _DeskNodes, _WasteNodes, _StockNodes;
    std::vector<int> _CardNumberList;  // to deal, from the front
    OrderedMap<CardSuit, int> _EliminateCards;
    Handle<CardPropertyCloudLock> _CloudLock;
    int _CollectedCoins = 0, _CoinsInFlight = 0;  // credited, and to be credited
    int _StockCardsInFlight = 0;
    RoutineHandle addFlight;
    double _FlightsEnd = 0;          // game time at which the last card will have landed
    float lastX = 0;                 // of the rightmost desk card in the layout
    Handle<UIBaseBehaviour> _Level;  // see StartInLevel

    CardItem::Board board;
    std::optional<ObjPool> _CardPool, _RopePool, _ImagePool, _LabelPool;
    std::map<CardType, ObjPool> _PropertyPools, _ParticlePools;
    TEMPLATE_FIELDS(TriPeaksGame, GameBase, cardJumpTime, stockCardPadding, firstStockCardXPos,
                    rightButtonsBkg, musicButton, soundButton, cardsButton, quitButton, endLevel,
                    boardContent, ropeContainer, stockContainer, wasteContainer, flightContainer,
                    poolsContainer, emptyCardTemplate, ropeTemplate, imageTemplate, labelTemplate,
                    cardProperties, scrollLeft, gemContainer, comboContainer, activityTargetNum, comboText,
                    comboSign, collectedGemIcons, streakProgressWidget)
};

}  // namespace Game
