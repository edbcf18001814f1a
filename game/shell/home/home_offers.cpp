#include "game/shell/home/home_offers.h"

#include <algorithm>

#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(FirstLevelsGuide)
COMPONENT(MonthlyPassOffer)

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

bool MonthlyPassOffer::Offer() {
    IMonthlyPassManager& pass = IMonthlyPassManager::Current();
    ExtensionMethod::Start(pass);
    if (!pass.HasStart() || std::exchange(pass.HasPopup, true)) return false;
    PopupManager::Instance().Enqueue(PageId::MonthlyPassPopup);
    return true;
}

}  // namespace Game
