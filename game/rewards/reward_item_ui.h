#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_text.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// The place of one kind of reward in a row.
struct RewardItemDetail {
    std::string RewardName;
    Handle<Node> Container;
    Handle<YQText> numberText;
    Handle<Image> RewardImage;
    void BindFields(FieldBinder& binder) {
        binder.All("RewardName, Container, numberText, RewardImage", RewardName, Container, numberText,
                   RewardImage);
    }
};

// A row of rewards. It shows those of its kinds that there is something of.
class RewardItemUI final : public UIBaseBehaviour {
public:
    void Initial(const Rewards& reward);

protected:
    void Init() override;

private:
    std::vector<RewardItemDetail> rewards;
    OrderedMap<std::string, RewardItemDetail> _RewardDic;
    TEMPLATE_FIELDS(RewardItemUI, UIBaseBehaviour, rewards)
};

}  // namespace Game
