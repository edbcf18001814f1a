#include "game/tripeaks/controls/tools.h"

#include "game/data/reward_type.h"
#include "game/data/services/activities.h"

namespace Game {

COMPONENT(AddFiveCardsButton)
COMPONENT(BackButton)
COMPONENT(WildButton)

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

std::string WildButton::ToolType() const {
    return RewardType::WildCard;
}

GameActivityCategory WildButton::ActivityCategory() const {
    return GameActivityCategory::WildActivity;
}

}  // namespace Game
