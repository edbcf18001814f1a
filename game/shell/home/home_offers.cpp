#include "game/shell/home/home_offers.h"

#include <algorithm>

#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

COMPONENT(FirstLevelsGuide)
COMPONENT(GroupRoundOffer)

bool FirstLevelsGuide::Offer() {
    const auto guides = GameData::Instance().GetLevelGuideList(-1);
    if (std::ranges::find(guides, GuideType::PlayGame) == guides.end()) return false;
    return ExtensionMethod::Guide({.GuideType = GuideType::PlayGame,
                                   .GuideTarget = GetNode(),
                                   .FingerFade = true,
                                   .Delay = 1,  // the house is seen first
                                   .ExtraX = 5,
                                   .ExtraY = 5},
                                  true);
}

// The real manager stands by now.
void GroupRoundOffer::OnStart() {
    IGroupLeaderboardManager::Current().AfterStart += [this] {
        hasBegun = true;
        IHomeScreen::Current().Reconsider();
    };
}

bool GroupRoundOffer::Offer() {
    if (!std::exchange(hasBegun, false)) return false;
    PopupManager& popups = PopupManager::Instance();
    popups.Enqueue(PageId::GroupLeaderboardPopup);
    IGroupLeaderboardManager::Current().HasPopup = true;
    if (IGameActivities::Current().HasStart(GameActivityCategory::FreePlayActivity)) return true;
    const int minutes = ConfigHelper::FreePlayMinutes;
    const auto gift = std::make_shared<CollectRewardContext>("Free Play", RewardType::InfinityTicket, minutes,
                                                             "限时无限门票");
    gift->Message = LocalizedText("txtFreePlayActivity", minutes);
    popups.Enqueue(
        PageId::CollectRewardPopup, [](bool, const PageData&) { IHomeScreen::Current().Play(); }, gift);
    return true;
}

}  // namespace Game
