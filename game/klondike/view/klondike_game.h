#pragma once

#include <optional>

#include "framework/core/behaviour/obj_pool.h"
#include "game/klondike/controls/tools.h"
#include "game/klondike/rules/klondike_table.h"
#include "game/klondike/view/normal_card_item.h"
#include "game/modes/game_base.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// Shows a KlondikeTable. Each touch becomes a move there, and what the table answers is animated: it has
// happened already, so the next touch never waits. Every theme has a source file of its own.
class KlondikeGame final : public GameBase {
public:
    void Initial() override;
    void BeforeFirstShow() override;
    void BeforeShow() override;
    void BeforeHide() override;

    const KlondikeTable& Table() const { return table; }
    const NormalCardItem& Card(int card) const { return *cards.at(card); }
    bool TakesTouches() const { return IsPlaying() && CanvasGroup().interactable; }

private:
    using Cards = std::vector<NormalCardItem*>;

    const char* LogTag() const override { return "KlondikeGame"; }

    // ---- The game on the table (klondike_game.cpp)
    std::vector<ToolButton*> GetToolButtons() override;
    void InitialController();
    void InitialTools();
    void Run();
    void GenerateBoard();
    Node& Holder(int pile) const;
    Cards CardsOf(int firstPile, int lastPile) const;
    int PaddingOf(int pile) const;

    // ---- The player's moves (moves.cpp)
    void Click(NormalCardItem& card);
    bool IsSecondOfTwo(int pile) const;
    std::vector<int> RunFrom(const NormalCardItem& card) const;
    void ClickStockLeft();
    void LandStock();
    void OnBeginDrag(NormalCardItem& card, const PointerEvent& event);
    void OnDrag(const PointerEvent& event);
    void OnEndDrag(NormalCardItem& card);
    Rect AreaOf(int pile) const;
    int FindDropPile() const;
    void Refuse(const std::vector<int>& run);
    void UseReverseTool();

    // ---- What the table answers (motion.cpp)
    struct Flight {
        float seconds = 0.3f;
        float interval = 0;  // between two cards
        float delay = 0;     // before the first
    };
    void ShowMove(const MoveData& move, Flight flight);
    void CloseUpColumns();
    void FollowTable();
    void CardMoveAnim(NormalCardItem& card, int order, float seconds, float delay = 0);
    void Land(NormalCardItem& card);
    void TidyPile(int pile);
    void FlipAnim(NormalCardItem& card, float seconds, float delay = 0);
    void AnimScoreTxt(int coins);
    void ShowCardBkgPtcl(int pile, float delay);
    static void PlayMoveSound(const MoveData& move);
    void RenewCoins();
    Routine GameStartAnim();

    // ---- Tools (tools.cpp)
    Routine UseMagicTool();
    void MagicToolAnim(const NormalCardItem& card);
    Routine UseShuffleTool();
    Routine ShuffleToolAnim();
    static Routine Riffle(Node* upper, Node* lower);
    void UseHintTool();
    Routine HintToolAnim(KlondikeTable::Hint hint);
    void EndHint();

    // ---- The end (end.cpp)
    void CheckIsOver();
    Routine AutoComplete();
    Routine GameSuccessShapeAnim();
    void Pause() override;
    Routine GameOverAnim(bool success) override;
    void SlideControls(bool show, float seconds);
    LevelCompletedData GetCompletedData(const ActiveLevel& level, GameOverReason reason) override;
    void GiveResult(const LevelCompletedData& data) override;
    void AfterOver(const LevelCompletedData& data) override;
    void Earn(int coins);
    void PayOnQuit();

    // ---- Parts of the template
    int cardPadding = 45;    // between two open cards of a column
    int columnLength = 700;  // from the first card to the last; longer columns close up
    Handle<Node> stockPileContainerLeft, stockPileContainerRight;
    std::vector<Handle<Node>> deskCardsContainer, wastePileContainer;
    Handle<YQButton> recycleButton, helpButton;
    Handle<MagicTool> magicTool;
    Handle<ShuffleTool> shuffleTool;
    Handle<HintTool> hintTool;
    Handle<ReverseTool> reverseTool;
    Handle<Node> autoCompleted, gameSuccessShape, assistantContainer, poolsContainer, flightContainer;
    Handle<YQText> currentCoinText;
    Prefab emptyCardTemplate, scoreAnimTemplate, wasteCardPtclTemplate;

    // ---- The game being played
    KlondikeTable table;
    CollectReward earned;                       // by this game
    std::vector<Handle<NormalCardItem>> cards;  // by their number on the table
    std::vector<int> _CurrentCards;             // in the player's hand, the lowest first
    Vec2 _DragCardPosBia;                       // from the finger to the lowest of them
    bool _IsTap = false;                        // they were never carried away
    int _ClickedPile = -1;                      // left by the last card that was tapped
    double _ClickTime = 0;
    Vec2 _ClickPosition;
    RoutineHandle coinAnim, hintAnim;
    Handle<YQText> scoreLabel;
    int scoreShown = 0;
    std::optional<ObjPool> _GhostPool, _CardPtclPool;
    TEMPLATE_FIELDS(KlondikeGame, GameBase, cardPadding, columnLength, stockPileContainerLeft,
                    stockPileContainerRight, deskCardsContainer, wastePileContainer, recycleButton,
                    helpButton, magicTool, shuffleTool, hintTool, reverseTool, autoCompleted,
                    gameSuccessShape, assistantContainer, poolsContainer, flightContainer, currentCoinText,
                    emptyCardTemplate, scoreAnimTemplate, wasteCardPtclTemplate)
};

}  // namespace Game
