#pragma once

#include "game/data/records/guide_type.h"
#include "game/modes/level_data.h"
#include "game/tripeaks/cards/card_item.h"

namespace Game {

// A special kind of card, and what it does.
class KindRow final : public UIBaseBehaviour {
public:
    // The partner is what this kind needs to be played: a lock its key.
    void Show(const CardData& card, const CardData* partner);

private:
    CardItem& AddSample(const CardData& card, Vec2 at, float turn);

    Handle<Node> samples;
    Handle<YQText> describe;
    Prefab samplePrefab;
    TEMPLATE_FIELDS(KindRow, UIBaseBehaviour, samples, describe, samplePrefab)
};

// What waits in a level: the shape in which its cards lie, and its special kinds.
class LevelPreview final : public UIBaseBehaviour {
public:
    // Null: nothing is known. Kinds that one of the guides has yet to explain are left to it.
    void Show(const LevelData* layout, const std::vector<GuideType>& guides);

private:
    void ShowShape(const std::vector<CardDataPtr>& cards);
    void ShowKinds(const std::vector<CardDataPtr>& cards, const std::vector<GuideType>& guides);

    Handle<Node> shape, kinds;
    Prefab kindPrefab;
    TEMPLATE_FIELDS(LevelPreview, UIBaseBehaviour, shape, kinds, kindPrefab)
};

}  // namespace Game
