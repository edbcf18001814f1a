#include "online/cloud/social/score_button.h"

#include "framework/ui/anim_helper.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"

namespace Game {

COMPONENT(ScoreButton)

void ScoreButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Insert(PageId::SharePopup); });
}

void ScoreButton::SetActive(bool show, bool showAnim) {
    if (!show || !showAnim) return GetNode().SetActive(show);
    RenewScoreToUI();
    AnimHelper::AnimShowByZoom(GetNode());
}

void ScoreButton::RenewScoreToUI() {
    scoreText->SetText(std::to_string(UserInfo::Instance().Score()));
}

}  // namespace Game
