#include "game/klondike/controls/get_klondike_tool_popup.h"

#include "framework/core/event_log.h"
#include "framework/core/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/user_info.h"

namespace Game {

COMPONENT(GetKlondikeToolPopup)

namespace {

constexpr int UsesInPack = 3;

}  // namespace

std::string GetKlondikeToolPopup::Id() const {
    return PageId::GetKlondikeToolPopup;
}

void GetKlondikeToolPopup::BeforeFirstOpen() {
    purchase->AddListener([this] { Purchase(); });
    watchAd->AddListener([this] { WatchAd(); });
}

void GetKlondikeToolPopup::BeforeOpen(const Args& data) {
    watchAd->SetActive(CommHelper::EnabledShowRewardAd(), false);
    if (data.size() < 2) return;
    toolType = Arg<std::string>(data, 0);
    price = UsesInPack * Arg<int>(data, 1);
    titleText->SetLocalizationText("txtTool_" + toolType + "_Name");
    remark->SetLocalizationText("txtTool_" + toolType + "_Desc");
    for (const auto& icon : {largeIcon, smallIconLeft, smallIconRight})
        icon->SetSprite(CommSprite::GetRewardSprite(toolType));
    purchase->Text()->SetText(std::to_string(price));
}

void GetKlondikeToolPopup::Purchase() {
    UserInfo& user = UserInfo::Instance();
    if (user.Coins() < price) return LackOfCoins();
    user.AddCoins(-price);
    user.AddFreeTool(toolType, UsesInPack);
    ICoinController::Current().RenewCoinToUI(true);
    SaveManager::Instance().SaveInBackground();
    Close(false);
}

void GetKlondikeToolPopup::LackOfCoins() {
    EventEntity event = CommHelper::CreateEventEntity(TypeName, EventCategory::ShortageOfCoin, "Normal",
                                                      toolType, "金币不足");
    event.AddParameter("GameCategory", "Klondike");
    EventLog::Instance().Info(event);
    Close(true);
    CommHelper::OpenStore(
        false, [](bool, const Args&) { PopupManager::Instance().Enqueue(PageId::GetKlondikeToolPopup); });
}

void GetKlondikeToolPopup::WatchAd() {
    CommHelper::WatchRewardAd(Id(), toolType, 1, [this](const std::optional<RewardInfo>& reward) {
        if (!reward) return;
        UserInfo::Instance().AddFreeTool(reward->RewardType, reward->RewardQuantity);
        ExtensionMethod::ReportRewardEvent(TypeName, {{reward->RewardType, reward->RewardQuantity}}, toolType,
                                           "Klondike免费道具");
        Close(false);
    });
}

}  // namespace Game
