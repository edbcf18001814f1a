#pragma once

#include "engine/widgets/rope.h"
#include "framework/ui/yq_text.h"
#include "game/cards/card_base_item.h"
#include "game/tripeaks/cards/card_property_base.h"

namespace Game {

class TriPeaksTable;

// A card of a TriPeaks level as it is seen. It draws what the table says of its record, no more.
class CardItem final : public CardBaseItem {
public:
    static constexpr float TranslucentAlpha = 0.7f;  // out of view, or tied

    // A view from the pool begins anew with each card. Without a table it is only a picture.
    void Init(CardDataPtr data, CardPropertyBase* cardProperty = nullptr,
              const TriPeaksTable* table = nullptr);
    // Leaves nothing behind that still runs.
    void Release();
    void SetClick(std::function<void(CardItem&)> handler);

    // Until the player has seen what changed it, it keeps its looks and takes no touches.
    void SetWaits(bool value);
    bool Waits() const { return waits; }

    bool IsAvailable() const override;
    void UpdatePosition() override;
    void UpdateUI() override;
    void RenewUI();   // leaves the card where it is
    void ShowBack();  // while it is dealt

    // Its number has changed, or a bomb has come nearer to its end; with an undo, the other way.
    void ShowCount(bool isBack = false);
    void ShowAddsLeft(int cards);

    template <class Overlay>
    Overlay* Property() const {
        return dynamic_cast<Overlay*>(cardProperty.Get());
    }
    void SetProperty(CardPropertyBase* cardProperty);
    // In flight the overlay stays behind.
    void RenewPropertyStatus(bool show);
    // Where the rope of a connected card is tied, and the rope.
    Node& Buckle() const { return buckle->GetNode(); }
    Handle<Rope> BindRope;
    Tween Slide;          // its last way into the stock
    double TurnedAt = 0;  // game time from which on its new side is seen

    void OnPointerDown(const PointerEvent&) override;
    void AnimArrow(bool show);
    // It lies free, but can't be played before its partner does as well.
    void ShowTied(bool isTied);
    void Shake();  // says no

private:
    void DrawFace() override;
    void DrawNumberKind();
    float SignTurn() const;
    void KeepSignsUpright();
    void DrawBuckle();
    void DrawFigure();
    void DrawOnDesk();
    bool IsOnDesk() const;
    void DrawHitsToTake(const std::vector<const Sprite*>& pictures);
    void DrawBomb();
    void ShowPicture(Image& image, const Sprite* sprite, Vec2 place);
    // The faces of cards with one number for two suits, and with two numbers.
    Handle<Node> smallCardContainer, bigCardContainer;
    Handle<Image> smallUpSuit, smallNumber, smallDownSuit;
    Handle<Image> bigUpNumber, bigUpSuit, bigDownNumber, bigDownSuit;
    std::vector<Handle<Image>> properties;
    Handle<YQText> paramsText, progressText;
    Handle<Image> coinIcon, activTargetIcon, buckle, plate;
    Handle<Node> propertyPrefabContainer, arrowTran;

    Handle<CardPropertyBase> cardProperty;
    const TriPeaksTable* table = nullptr;
    bool waits = false;
    TEMPLATE_FIELDS(CardItem, CardBaseItem, smallCardContainer, bigCardContainer, smallUpSuit, smallNumber,
                    smallDownSuit, bigUpNumber, bigUpSuit, bigDownNumber, bigDownSuit, properties, paramsText,
                    progressText, coinIcon, activTargetIcon, buckle, plate, propertyPrefabContainer,
                    arrowTran)
};

}  // namespace Game
