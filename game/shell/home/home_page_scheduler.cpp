#include "game/data/extension_method.h"
#include "game/data/game_data.h"
#include "game/shell/home/home_page.h"
#include "game/shell/home/strip_reward.h"

namespace Game {

void HomePage::DealPopup(float delay, bool firstOpen) {
    if (_CheckLevelMap && levelMapCheck.Ended()) levelMapCheck = StartCoroutine(CheckLevelMap());
    if (_DealPopupExecutable) StartCoroutine(Deal(delay, firstOpen));
}

Routine HomePage::Deal(float delay, bool firstOpen) {
    if (!firstOpen && !IsActive) {
        UISetInteractable(true);
        co_return;
    }
    if (PopupManager::Instance().HasActivePopup()) co_return;
    if (delay > 0) co_await Seconds(delay);
    if (CheckPopup() || StripReward::Offer()) co_return;
    UISetInteractable(true);
    if (GuidePlayer()) co_return;
    co_await Seconds(1);
    CheckStartPopup(false);
}

// Left unclaimed by the last run.
Routine HomePage::OfferWhatWaits() {
    co_await Seconds(0.5f);
    if (!PopupManager::Instance().HasActivePopup() && !CheckPopup()) StripReward::Offer();
}

bool HomePage::GuidePlayer() {
    const auto guides = GameData::Instance().GetLevelGuideList(-1);
    if (std::ranges::find(guides, GuideType::PlayGame) == guides.end()) return false;
    ExtensionMethod::Guide({.GuideType = GuideType::PlayGame,
                            .GuideTarget = playButton->RectT(),
                            .FingerFade = true,
                            .Delay = 1,  // the house is seen first
                            .ExtraX = 5,
                            .ExtraY = 5},
                           true, false);
    return true;
}

void HomePage::CheckStartPopup(bool igoreCheck) {
    if (!(igoreCheck || _AutoBegin) || !IsActive || PopupManager::Instance().HasActivePopup()) return;
    _AutoBegin = false;
    playButton->InvokeClick();
}

}  // namespace Game
