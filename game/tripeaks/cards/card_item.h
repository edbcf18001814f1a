#pragma once

#include "engine/widgets/rope.h"
#include "framework/ui/yq_text.h"
#include "game/cards/card_base_item.h"
#include "game/tripeaks/cards/card_property_base.h"

namespace Game {

// A card of a TriPeaks level. It draws its kind and counts what happens to itself; what it means for other
// cards is the controller's business.
class CardItem final : public CardBaseItem {
public:
    static constexpr float TranslucentAlpha = 0.7f;  // out of view

    // What the card needs to know of the board.
    struct Board {
        std::function<bool(const CardItem&)> HasUpCards = [](const CardItem&) { return false; };
        std::function<bool(const CardItem&)> IsInView = [](const CardItem&) { return true; };
    };

    // A view from the pool begins anew with each card.
    void Init(CardDataPtr data, CardPropertyBase* cardProperty = nullptr, const Board* board = nullptr);
    // Leaves nothing behind that still runs.
    void Release();
    void SetClick(std::function<void(CardItem&)> handler);

    bool IsAvailable() const override;
    bool FlipUp() override;
    void FlipDown() override;
    void UpdatePosition() override;
    void UpdateUI() override;
    void RenewUI();  // leaves the card where it is

    // What a play does to the card itself. True when it leaves the desk now.
    bool Eliminate();
    void AddStepCounter(bool increase);
    void AddTimeTask();
    void RemoveTimeTask();

    int Coins() const { return coins; }
    void AddCoins(int value);
    int CollectCoins();
    int TargetNum() const { return targetNum; }
    void AddTarget(int value);
    int CollectTarget();

    template <class Overlay>
    Overlay* Property() const {
        return dynamic_cast<Overlay*>(cardProperty.Get());
    }
    void SetProperty(CardPropertyBase* cardProperty);
    // In flight the overlay stays behind.
    void RenewPropertyStatus(bool show);
    // The suit of a card that counts for the streak; null for others.
    const Sprite* GetSuitSprite(bool isNumber2) const;
    // Where the rope of a connected card is tied, and the rope.
    Node& Buckle() const { return buckle->GetNode(); }
    Handle<Rope> BindRope;

    void OnPointerDown(const PointerEvent&) override;
    void AnimArrow(bool show);
    void Shake();  // says no

private:
    void DrawFace() override;
    void DrawNumberKind();
    void DrawBuckle();
    void DrawFigure();
    void DrawOnDesk();
    void DrawBomb();
    void ShowPicture(Image& image, const Sprite* sprite, Vec2 place);
    void Bomb();
    void RenewBombStatus(int current, bool isBack);

    // The faces of cards with one number for two suits, and with two numbers.
    Handle<Node> smallCardContainer, bigCardContainer;
    Handle<Image> smallUpSuit, smallNumber, smallDownSuit;
    Handle<Image> bigUpNumber, bigUpSuit, bigDownNumber, bigDownSuit;
    std::vector<Handle<Image>> properties;
    Handle<YQText> paramsText, progressText;
    Handle<Image> coinIcon, activTargetIcon, buckle;
    Handle<Node> propertyPrefabContainer, arrowTran;

    Handle<CardPropertyBase> cardProperty;
    Board board;
    int coins = 0, targetNum = 0, step = 0;
    bool hasTimeTask = false;
    Tween shake;
    TEMPLATE_FIELDS(CardItem, CardBaseItem, smallCardContainer, bigCardContainer, smallUpSuit, smallNumber,
                    smallDownSuit, bigUpNumber, bigUpSuit, bigDownNumber, bigDownSuit, properties, paramsText,
                    progressText, coinIcon, activTargetIcon, buckle, propertyPrefabContainer, arrowTran)
};

}  // namespace Game
