/*
 * Holds the actions behind the trial buttons of the developers' panel, which looks them up by name
 * in Trials(). Both go through the Facebook account and show their outcome in a popup or a toast,
 * once the answer has come.
 */
#include "app/start/trials.h"

#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/message_popups.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_outside.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/social/facebook_account.h"

namespace Game {

namespace {

using ExternalAccount::FacebookAccount;

void ShowInvitable() {
    // Without a login this asks for one and starts over from its callback, where LoginSuccess is
    // checked again.
    if (!UserInfo::Instance().LoginSuccess)
        return CommHelper::LoginFaceBook(false, [](const std::string&) { ShowInvitable(); });
    FacebookAccount::Instance().GetFriendInvitable([](const auto& friends) {
        // No list means no popup, while an empty list opens one without names.
        if (!friends) return;
        std::string names;
        for (const auto& person : *friends) names += person.Name + "\n";
        PopupManager::Instance().Open("MessagePopup", MessageData{names});
    });
}

void PostToFeed() {
    FacebookAccount::Instance().FeedShare(
        CommHelper::StorePage(), ConfigHelper::AppName, LocalizedText("txtShareInvitation"), "",
        [](const std::string&) { MsgBox::LocalizationToast("txtShareSuccess"); },
        [](bool cancelled, const std::string&) {
            MsgBox::LocalizationToast(cancelled ? "txtShareCancel" : "txtShareFailed");
        });
}

}  // namespace

const std::map<std::string, std::function<void()>>& Trials() {
    // Made at the first call and kept, so the reference stays good for callers. A new trial needs
    // an entry here and a button of the same name.
    static const std::map<std::string, std::function<void()>> trials{{"invitableFriends", ShowInvitable},
                                                                     {"feedPost", PostToFeed}};
    return trials;
}

}  // namespace Game
