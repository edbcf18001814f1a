/*
 * Offers a guide that points at this component's own node, if the level guides ask for PlayGame.
 */
#include "game/shell/home/home_offers.h"

#include <algorithm>

#include "game/data/extension_method.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(FirstLevelsGuide)

bool FirstLevelsGuide::Offer() {
    const auto guides = GameData::Instance().GetLevelGuideList(-1);
    // False passes the turn on: the page then asks its next feature. Otherwise the result of Guide
    // decides whether this turn is used.
    if (std::ranges::find(guides, GuideType::PlayGame) == guides.end()) return false;
    return ExtensionMethod::Guide({.GuideType = GuideType::PlayGame,
                                   .GuideTarget = GetNode(),
                                   .FingerFade = true,
                                   .Delay = 1,  // the house is seen first
                                   .ExtraX = 5,
                                   .ExtraY = 5},
                                  true);
}

}  // namespace Game
