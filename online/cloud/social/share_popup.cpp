/*
 * Shows a card with the player's level, name, picture and stars, and turns it into a PNG file on
 * request. Display brings the parts in one after another; Share waits for it to end, takes the
 * screenshot, writes it in the background and opens its folder. Then a player who is signed in
 * goes on to Post, and anybody else is led to the login popup.
 */
#include "online/cloud/social/share_popup.h"

#include "engine/host/host.h"
#include "engine/platform/open_url.h"
#include "engine/platform/paths.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "framework/ui/anim_helper.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_events.h"
#include "game/data/comm_outside.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/social/facebook_account.h"

namespace Game {

COMPONENT(SharePopup)

namespace {

Rect OnScreen(const Node& node) {
    const Rect area = node.LocalRect();
    // Takes two opposite corners through the node's transform, so that its scale is part of the
    // width and height.
    const Vec2 from = node.LocalToWorld({area.x, area.y}), to = node.LocalToWorld({area.Right(), area.Top()});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

}  // namespace

void SharePopup::BeforeFirstOpen() {
    shareButton->AddListener([this] {
        Log::Info(_LogTag(), "分享");
        StartCoroutine(Share());
    });
    helpButton->AddListener([this] {
        PopupManager::Instance().Insert(PageId::PlayHelpPopup);
        Close(false);
    });
}

void SharePopup::BeforeOpen() {
    const UserInfo& user = UserInfo::Instance();
    nameText->SetText(user.Name());
    // Without a sprite the head picture keeps the one it has.
    if (const Sprite* picture = UserInfoEx::GetHeadeImage(user).Value) headPicture->SetSprite(picture);
    // A run left from an earlier opening is stopped, or two would move the same buttons. Share
    // also waits on this handle, so it must be the latest run.
    display.Stop();
    display = StartCoroutine(Display());
}

Routine SharePopup::Display() {
    scoreButton->SetActive(false, false);
    helpButton->SetActive(false, false);
    shareButton->SetActive(false, false);
    levelText->SetText(Fmt(LocalizedText("txtLevel"), UserInfo::Instance().Level()));
    AnimHelper::AnimShowByZoom(levelText->GetNode());
    co_await Seconds(0.2f);
    scoreButton->SetActive(true, true);
    AnimHelper::AnimShowByZoom(helpButton->GetNode());
    co_await Seconds(0.2f);
    AnimHelper::AnimShowByZoom(shareButton->GetNode());
    // The gain is the whole score, so the number counts up from 0. The routine lasts until the
    // count is over.
    co_await scoreButton->ScoreImageAnim(&headPicture->GetNode(), UserInfo::Instance().Score());
}

Routine SharePopup::Share() {
    // Keeps a second touch from starting another Share before the file is written.
    shareButton->SetInteractable(false);
    closeButton->GetNode().SetActive(false);
    helpButton->SetActive(false, false);
    co_await Until([this] { return display.Ended(); });  // the stars may still be counted
    // The buttons were hidden just now; the frame has to be drawn without them before the
    // screenshot is taken.
    co_await EndOfFrame();
    const auto picture = std::make_shared<Pixels>(Host::Screenshot(OnScreen(*shareRect)));
    closeButton->GetNode().SetActive(true);
    AnimHelper::AnimShowByZoom(helpButton->GetNode());

    // The name depends on the level alone: at level 12 it ends in "-12.png", and sharing again at
    // that level uses the same name.
    const auto file =
        Paths::Pictures() / Fmt("{0}-{1}.png", ConfigHelper::AppName, UserInfo::Instance().Level());
    const auto saved = std::make_shared<bool>(false);
    // Runs off the main thread, so it owns its data through shared pointers and doesn't touch the
    // popup. `saved` turns true only after SaveBytes has returned.
    const std::function<void()> save = [picture, file, saved] {
        const auto png = EncodePng(*picture);
        FileHelper::SaveBytes(file, std::string(png.begin(), png.end()));
        *saved = true;
    };
    co_await Background(save);
    shareButton->SetInteractable(true);
    if (!*saved) {
        MsgBox::LocalizationToast("txtShareFailed");
        co_return;
    }
    Log::Info(_LogTag(), "保存截图到文件[" + file.string() + "]成功");
    ShowFolder(file.parent_path());
    if (UserInfo::Instance().LoginSuccess) {
        Post();
        co_return;
    }
    MsgBox::LocalizationToast("txtShareSaved");
    PopupManager::Instance().Insert(PageId::LoginTipsPage);
    Close(false);
}

// Shares the link to the store page, not the picture. Success closes the popup; after a cancel or
// a failure it stays open for another try, and only a failure is logged as an error.
void SharePopup::Post() {
    ExternalAccount::FacebookAccount::Instance().ShareLink(
        CommHelper::StorePage(),
        [this](const std::string&) {
            MsgBox::LocalizationToast("txtShareSuccess");
            Close(false);
            EventLog::Instance().Info(CommHelper::CreateEventEntity(
                TypeName, EventCategory::Share, "Facebook", ConfigHelper::AppName, "分享到Facebook"));
        },
        [this](bool cancelled, const std::string& message) {
            MsgBox::LocalizationToast(cancelled ? "txtShareCancel" : "txtShareFailed");
            if (!cancelled) Log::Error(_LogTag(), message);
        });
}

}  // namespace Game
