/*
 * Asks whether to play on and hands the choice to Close, whose first argument is true for giving
 * up. BeforeFirstOpen connects the buttons, and BeforeOpen fills in each new question. Watching an
 * ad, or a second question about a row of wins, reaches Close through a callback, so this popup
 * stays open until then.
 */
#include "game/tripeaks/controls/question_continue_game_popup.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/page_inputs.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/services/ads.h"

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

void QuestionContinueGamePopup::BeforeOpen(const ContinueQuestion& question) {
    // Kept for GiveUp, which runs long after the question was handed in.
    _IsPuzzle = question.IsPuzzle;
    ExtensionMethod::SetRewardNumber(*coinText, question.Coins);
    ExtensionMethod::SetRewardNumber(*diamondText, question.Gems);
    // Just one of the two buttons is offered, depending on whether playing on costs an ad.
    continueButton->SetActive(!question.CostsAd, false);
    watchAd->SetActive(question.CostsAd, false);
    // The ad is tested first, so a puzzle that costs an ad shows the text about the ad.
    remark->SetLocalizationText(question.CostsAd    ? "txtContinueLevelByAd"
                                : question.IsPuzzle ? "txtQuitPuzzle"
                                                    : "txtQuitLevelDescribe");
}

void QuestionContinueGamePopup::WatchAd() {
    CommHelper::WatchRewardAd(Id(), RewardType::WildCard, 1, [this](const std::optional<RewardInfo>& reward) {
        // Without a reward the popup stays open, and the player can choose again.
        if (!reward) return;
        // The tool is credited before closing, so that it is there when the answer arrives.
        UserInfo::Instance().AddFreeTool(reward->RewardType, reward->RewardQuantity);
        ExtensionMethod::ReportRewardEvent("QuestionContinueGamePopup",
                                           {{reward->RewardType, reward->RewardQuantity}}, reward->RewardType,
                                           "TriPeaks免费道具");
        Close(false, ContinueAnswer{.WatchedAd = true});
    });
}

// A row of wins at stake is worth a second question.
void QuestionContinueGamePopup::GiveUp() {
    const ActivityParameter* wins =
        IGameActivities::Current().GetActivity(GameActivityCategory::KeepWinActivity);
    // `wins` may be null, so that is tested before its fields are read. One win is enough for the
    // second question.
    if (_IsPuzzle || !wins || !wins->HasStart || wins->Progress < 1) return Close(true);
    // The second answer is passed on: cancelling there gives up the level too, anything else plays
    // on.
    PopupManager::Instance().Open(
        PageId::KeepWinPopup, [this](bool cancelled, const PageData&) { Close(cancelled); },
        KeepWinQuestion{});
}

}  // namespace Game
