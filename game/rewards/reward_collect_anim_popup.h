#pragma once

#include "engine/widgets/image.h"
#include "engine/widgets/particles.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "game/data/services/ads.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// An icon on its way to a counter.
class FlyingReward final : public UIBaseBehaviour {
public:
    void Begin(const Sprite* sprite, Vec3 place);
    void SetOff() { trail->Play(); }
    void Land();

private:
    Handle<Image> icon;
    Handle<Particles> trail;
    TEMPLATE_FIELDS(FlyingReward, UIBaseBehaviour, icon, trail)
};

// The one place where rewards are paid: it gives them when it opens, flies their icons to the counters, and
// saves. Only the popups that show rewards open it.
class RewardCollectAnimPopup final : public PopupWith<CollectReward> {
public:
    std::string Id() const override;
    bool BlockInQueue() const override { return false; }
    bool EnableRepeatInQueue() const override { return true; }
    void WhenOpenFailed(const PageData& data) override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const CollectReward& reward) override;

    // What an ad has earned although the page that offered it is gone.
    static void PayLate(const RewardInfo& earned, const std::string& title);

private:
    // One line of the reward on its way.
    struct Flight {
        RewardEntity Line;
        std::vector<Handle<FlyingReward>> Icons;
        bool HasLanded = false;
    };
    using FlightPtr = std::shared_ptr<Flight>;

    static void GiveReward(CollectRewardContext& reward);
    Routine CollectRewards(CollectReward reward);
    Routine CollectRewardAnim(RewardEntity line, float aside);
    Routine CoinAnim(FlightPtr flight, Node* target);
    Routine GemAnim(FlightPtr flight, Node* target);
    Routine ToolAnim(FlightPtr flight, Node* target);
    Routine FadeAway(FlightPtr flight);
    void Arrive(const FlightPtr& flight, FlyingReward& icon);

    Handle<Node> ptclContainer;
    Prefab iconTemplate, endPointTemplate;
    std::optional<ObjPool> icons, endPoints;
    TEMPLATE_FIELDS(RewardCollectAnimPopup, Popup, ptclContainer, iconTemplate, endPointTemplate)
};

}  // namespace Game
