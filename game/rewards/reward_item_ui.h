#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_text.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// One kind of reward, and how much there is of it.
class RewardItemDetail final : public UIBaseBehaviour {
public:
    void Show(const std::string& rewardType, int quantity);

    std::string RewardName;  // of a cell that is kept for one kind

private:
    Handle<YQText> numberText;
    Handle<Image> RewardImage;
    TEMPLATE_FIELDS(RewardItemDetail, UIBaseBehaviour, RewardName, numberText, RewardImage)
};

// A row of rewards of whatever kind. A template may have cells of its own for some; all others are made from
// `cellPrefab` when they are first needed.
class RewardItemUI final : public UIBaseBehaviour {
public:
    void Initial(const Rewards& reward);

protected:
    void Init() override;

private:
    RewardItemDetail& CellOf(const std::string& rewardType);

    Prefab cellPrefab;
    OptionalHandle<Node> cells;  // where they are made, if not in the row itself
    OrderedMap<std::string, Handle<RewardItemDetail>> _RewardDic;
    TEMPLATE_FIELDS(RewardItemUI, UIBaseBehaviour, cellPrefab, cells)
};

}  // namespace Game
