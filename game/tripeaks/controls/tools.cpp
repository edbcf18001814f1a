#include "game/tripeaks/controls/tools.h"

#include <utility>

#include "game/data/comm_helper.h"
#include "game/data/res_path.h"
#include "game/data/reward_type.h"
#include "game/data/services/activities.h"

namespace Game {

COMPONENT(AddFiveCardsButton)
COMPONENT(BackButton)
COMPONENT(WildButton)

namespace {

constexpr const char *RestAnimation = "wangnengpai_static", *TipAnimation = "wangnengpai_Tips";

ToolButton::ShortOfCoin WithClick(ToolButton::ShortOfCoin shortOfCoin) {
    return [shortOfCoin = std::move(shortOfCoin)](const std::string& type) {
        shortOfCoin(type);
        CommHelper::PlayAudio(ResPath::ClickButtonAudio);
    };
}

ToolButton::AfterUse WithSound(ToolButton::AfterUse afterUse, const char* sound) {
    return [afterUse = std::move(afterUse), sound](const std::string& type, int cost) {
        afterUse(type, cost);
        CommHelper::PlayAudio(sound);
    };
}

}  // namespace

std::string AddFiveCardsButton::ToolType() const {
    return RewardType::FiveCards;
}

GameActivityCategory AddFiveCardsButton::ActivityCategory() const {
    return GameActivityCategory::AddFiveCardsActivity;
}

std::string BackButton::ToolType() const {
    return RewardType::BackTool;
}

GameActivityCategory BackButton::ActivityCategory() const {
    return GameActivityCategory::BackActivity;
}

void BackButton::SetActions(ShortOfCoin shortOfCoin, AfterUse afterUse) {
    ToolButton::SetActions(WithClick(std::move(shortOfCoin)),
                           WithSound(std::move(afterUse), ResPath::UseBackToolAudio));
}

std::string WildButton::ToolType() const {
    return RewardType::WildCard;
}

GameActivityCategory WildButton::ActivityCategory() const {
    return GameActivityCategory::WildActivity;
}

void WildButton::SetActions(ShortOfCoin shortOfCoin, AfterUse afterUse) {
    ToolButton::SetActions(WithClick(std::move(shortOfCoin)),
                           WithSound(std::move(afterUse), ResPath::UseWildCardAudio));
}

void WildButton::StartNew(const std::shared_ptr<ActiveLevel>& level) {
    ToolButton::StartNew(level);
    AnimUI(false);
}

void WildButton::AnimUI(bool tip) {
    if (!std::exchange(tips, tip) && !tip) return;
    shine->Stop();
    shine->SetFactor(0);
    figure->Play(tip ? TipAnimation : RestAnimation);
    if (!tip) return;
    figure->Queue(RestAnimation);
    shine->Play();
}

}  // namespace Game
