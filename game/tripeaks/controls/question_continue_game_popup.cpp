#include "game/tripeaks/controls/question_continue_game_popup.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/user_info.h"

namespace Game {

COMPONENT(QuestionContinueGamePopup)

std::string QuestionContinueGamePopup::Id() const {
    return PageId::QuestionContinueGamePopup;
}

void QuestionContinueGamePopup::BeforeFirstOpen() {
    continueButton->AddListener([this] { Close(false); });
    watchAd->AddListener([this] { WatchAd(); });
    giveupButton->AddListener([this] { GiveUp(); });
}

void QuestionContinueGamePopup::BeforeOpen(const Args& data) {
    const bool costsAd = Arg<bool>(data, 2);
    ExtensionMethod::SetRewardNumber(*coinText, Arg<int>(data, 0));
    ExtensionMethod::SetRewardNumber(*diamondText, Arg<int>(data, 1));
    continueButton->SetActive(!costsAd, false);
    watchAd->SetActive(costsAd, false);
    remark->SetLocalizationText(costsAd ? "txtContinueLevelByAd" : "txtQuitLevelDescribe");
}

void QuestionContinueGamePopup::WatchAd() {
    CommHelper::WatchRewardAd(Id(), RewardType::WildCard, 1, [this](const std::optional<RewardInfo>& reward) {
        if (!reward) return;
        UserInfo::Instance().AddFreeTool(reward->RewardType, reward->RewardQuantity);
        ExtensionMethod::ReportRewardEvent("QuestionContinueGamePopup",
                                           {{reward->RewardType, reward->RewardQuantity}}, reward->RewardType,
                                           "TriPeaks免费道具");
        Close(false, {true});
    });
}

// A row of wins at stake is worth a second question.
void QuestionContinueGamePopup::GiveUp() {
    const ActivityParameter* wins =
        IGameActivities::Current().GetActivity(GameActivityCategory::KeepWinActivity);
    if (!wins || !wins->HasStart || wins->Progress < 1) return Close(true);
    PopupManager::Instance().Open(PageId::KeepWinPopup,
                                  [this](bool cancelled, const Args&) { Close(cancelled); }, {false});
}

}  // namespace Game
