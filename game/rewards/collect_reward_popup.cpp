#include "game/rewards/collect_reward_popup.h"

#include "engine/graphics/pictures.h"
#include "framework/core/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/res_path.h"
#include "game/data/services/coins.h"

namespace Game {

COMPONENT(CollectRewardPopup)

std::string CollectRewardPopup::Id() const {
    return PageId::CollectRewardPopup;
}

void CollectRewardPopup::Collect(const CollectRewardContext& context) {
    Give(context, {context.RewardType, context.RewardQuantity}, context.Title);
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, context);
}

void CollectRewardPopup::Give(const CollectRewardContext& context, const RewardInfo& reward,
                              const std::string& title) {
    const Rewards rewards{{reward.RewardType, reward.RewardQuantity}};
    ExtensionMethod::GiveReward(rewards);
    ExtensionMethod::ReportRewardEvent(TypeName, rewards, title, context.Remark);
    ICoinController::Current().RenewCoinToUI(true);
    SaveManager::Instance().SaveInBackground();
}

void CollectRewardPopup::BeforeFirstOpen() {
    claimButton->AddListener([this] { Close(false); });
    watchAdButton->AddListener([this] { WatchAd(); });
}

void CollectRewardPopup::BeforeOpen(const CollectRewardContext& context) {
    _Data = context;
    const auto& texts = LocalizationManager::Instance();
    titleText->SetText(texts.GetLocalizationText("txtReward_" + _Data.Title)
                           .value_or(texts.GetLocalizationText("txtCongratulations").value_or("")));
    icon->SetSprite(Pictures::Find("Images/Rewards/" + _Data.RewardType));
    ExtensionMethod::SetRewardNumber(*numberText, _Data.RewardQuantity);
    ExtensionMethod::SetRewardNumber(*watchAdButton->Text(), _Data.WatchAdCoins);
    watchAdButton->SetActive(_Data.WatchAdCoins > 0 && CommHelper::EnabledShowRewardAd(), false);
    ExtensionMethod::StartRotate(*light);
    CommHelper::PlayAudio(ResPath::CollectRewardAudio);
}

void CollectRewardPopup::WatchAd() {
    CommHelper::WatchRewardAd(Id(), RewardType::Coin, _Data.WatchAdCoins,
                              [this](const std::optional<RewardInfo>& reward) {
                                  if (!reward) return;
                                  Give(_Data, *reward, "Watching in " + _Data.Title);
                                  Close(false);
                              });
}

}  // namespace Game
