#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_button.h"
#include "game/cards/card_data.h"

namespace Game {

struct CardSprites;

// A card on the table of any card game, drawn in the player's skins from its record. It answers when the
// finger comes down, so that nobody waits for a card.
class CardBaseItem : public YQButton {
public:
    CardDataPtr Data;

    virtual bool IsAvailable() const { return Data->IsShow; }
    // Turns the face up, or, where it is up already, decides anew whether the card takes touches. Answers
    // whether it has turned.
    virtual bool FlipUp();
    virtual void FlipDown();
    virtual void UpdatePosition();
    virtual void UpdateUI();

    Node& Back() const { return bkg->GetNode(); }
    Node& Face() const { return front->GetNode(); }

    // Its shadow says that it flies.
    void Lift(float seconds);

    void OnPointerDown(const PointerEvent&) override { InvokeClick(); }
    void OnPointerClick(const PointerEvent&) override {}

protected:
    void Bind(CardDataPtr data);
    void ShowSide();
    void DrawBack();
    virtual void DrawFace() { DrawNormalNumber(); }
    virtual const CardSprites& BackSkin() const;
    virtual const CardSprites& FrontSkin() const;
    void DrawNormalNumber();
    void HideNumber() { normalCardContainer->SetActive(false); }

    Handle<Node> shadow;
    Handle<Image> bkg, front;
    Handle<Node> normalCardContainer;
    Handle<Image> upNumber, upSuit, centre;
    TEMPLATE_FIELDS(CardBaseItem, YQButton, shadow, bkg, front, normalCardContainer, upNumber, upSuit, centre)
};

}  // namespace Game
