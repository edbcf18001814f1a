#pragma once

#include <set>

#include "engine/graphics/sprite.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/cards/card_numbers.h"
#include "game/cards/card_types.h"

namespace Game {

// The pictures of one skin.
struct CardSprites {
    std::string Id;
    const Sprite* Bkg = nullptr;                   // the card's back
    const Sprite* Front = nullptr;                 // its empty face
    const Sprite* Demo = nullptr;                  // the face in a list of skins
    OrderedMap<std::string, const Sprite*> Cards;  // ranks, suits and large ranks, by their number
};

struct CardContext {
    std::string UsedBkgName, UsedFrontName;
    std::set<std::string> UnlockCardBacks, UnlockCardFronts;
};

// The skins there are, and which of them the player owns and plays with.
class CardManager final : public ISaveable, public SingleInstanceBase<CardManager> {
public:
    static constexpr int CardSkinCost = 28000;

    CardContext Context;
    OrderedMap<std::string, CardSprites> Images;  // by skin

    void Initial();  // once the pictures can be had

    const CardSprites& DefaultCardSprites() const { return Images.begin()->second; }
    const CardSprites& UsedBack() const { return SkinOf(Context.UsedBkgName); }
    const CardSprites& UsedFront() const { return SkinOf(Context.UsedFrontName); }
    const Sprite* GetCardBkg() const { return UsedBack().Bkg; }
    const Sprite* GetCardFront() const { return UsedFront().Front; }
    const Sprite* GetCardNumberSprite(int number) const { return GetCardNumberSprite(UsedFront(), number); }
    const Sprite* GetCardCentreSprite(int number) const { return GetCardCentreSprite(UsedFront(), number); }
    const Sprite* GetCardSuitSprite(int number) const { return GetCardSuitSprite(UsedFront(), number); }
    const Sprite* GetCardSuitSprite(CardSuit suit) const {
        return GetCardSuitSprite(CardNumbers::ToCardNumber(suit, 1));
    }

    // Of any skin: the rank in the corner, the large one or the court figure, the suit.
    static const Sprite* GetCardNumberSprite(const CardSprites& skin, int number);
    static const Sprite* GetCardCentreSprite(const CardSprites& skin, int number);
    static const Sprite* GetCardSuitSprite(const CardSprites& skin, int number);

    // The price has been paid.
    void PurchaseSkin(const std::string& id, bool isFront);
    void ChangeSkin(const std::string& id, bool isFront);

    std::string SaveId() const override { return "CardManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadCardSprites();
    void LoadSave();
    const CardSprites& SkinOf(const std::string& id) const;

    bool IsInitialed = false;
};

}  // namespace Game
