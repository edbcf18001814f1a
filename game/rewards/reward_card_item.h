#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_text.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// A card that comes out of a treasure box face down, turns, and shows what it brings.
class RewardCardItem final : public UIBaseBehaviour {
public:
    // `midwayPos` is where it turns.
    void Initial(Vec2 midwayPos);
    // `adjust`: beside another one, without a third between them.
    void SetValue(int rewardNum, const std::string& rewardType, bool adjust);
    void SetNumber(int rewardNum);
    Routine AnimCard(float xBias, float delay);
    void AnimCardPtcl(bool anim);
    Node& Icon() const { return rewardIcon->GetNode(); }

private:
    Handle<Node> rewardCardContainer, rewardCardMask, CardPtcl;
    Handle<YQText> rewarNumber;
    Handle<Image> rewardIcon;
    Vec2 _AnimEndPos, _AnimMidwayPos, _AnimEndPos2{200, 475}, _ToUseEndPos;
    TEMPLATE_FIELDS(RewardCardItem, UIBaseBehaviour, rewardCardContainer, rewardCardMask, CardPtcl,
                    rewarNumber, rewardIcon)
};

}  // namespace Game
