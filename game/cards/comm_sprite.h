#pragma once

#include <string>
#include <vector>

#include "engine/graphics/sprite.h"
#include "framework/core/behaviour/source_item.h"
#include "game/cards/card_types.h"
#include "game/data/records/level_records.h"

namespace Game {

// A treasure box, whole and in parts.
struct TreasureBoxImage {
    const Sprite* boxClosed = nullptr;
    const Sprite* boxUp = nullptr;    // its lid alone
    const Sprite* boxDown = nullptr;  // what remains below it
    const Sprite* boxOpened = nullptr;
};

// The pictures that many features share, by the name or kind of what they stand for. A new one needs no list:
// it is enough to draw it under its name. Where there is none, the answer is null.
class CommSprite {
public:
    static const Sprite* GetRewardSprite(const std::string& rewardType);
    static const Sprite* GetBoosterHelpSprite(const std::string& boosterType);
    static const Sprite* GetLevelAdditionalSprite(AdditionalType additionalType);
    static const Sprite* GetQuestIcon(const std::string& imgName) { return Picture("Quests/" + imgName); }
    // All pictures of a kind of card, in the order of their numbers; the first may serve as its face.
    static std::vector<const Sprite*> GetCardPropertyImage(CardType cardType);

    static std::vector<SourceItem<const Sprite*>> GetInnerHeaImages();
    static const Sprite* GetInnerHeaImage(const std::string& name);

    // What lies behind the player's level.
    static const Sprite* GetGameBkg();

    static const Sprite* Star() { return Picture("Rewards/Star"); }
    static const Sprite* LightStar() { return Picture("UI/StarLit"); }
    static const Sprite* GrayStar() { return Picture("UI/StarGrey"); }
    static const Sprite* Gem() { return Picture("Rewards/Gem"); }
    static const Sprite* TargetIcon() { return Picture("Cards/Target"); }
    static const Sprite* IapHotIcon() { return Picture("UI/Hot"); }
    static const Sprite* IapMostIcon() { return Picture("UI/Most"); }
    static const Sprite* CardSuitImage(CardSuit suit) { return Picture("Cards/Suit" + EnumName(suit)); }
    // Stands for a picture that has yet to come.
    static const Sprite* UnknownHead(const std::string& id);
    static const Sprite* GroupLeaderboardMyBkg() { return Picture("UI/RowMine"); }
    static const Sprite* GroupLeaderboardDefaultBkg() { return Picture("UI/Row"); }
    // None below the third rank.
    static const Sprite* RankBadge(int rank) { return Picture("UI/Rank" + std::to_string(rank)); }
    // From the plainest to the finest, which stands for all higher numbers.
    static const TreasureBoxImage& TreasureBox(int index);

private:
    static const Sprite* Picture(const std::string& path);
};

}  // namespace Game
