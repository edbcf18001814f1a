/*
 * Lets a line of text drop in from above, stay for a moment, rise again and close its popup.
 */
#include "game/shell/home/top_message_popup.h"

namespace Game {

COMPONENT(TopMessagePopup)

namespace {

constexpr float Hidden = 200;  // above its place
constexpr float DropSeconds = 0.3f;
constexpr float ShowSeconds = 1.5f;

}  // namespace

void TopMessagePopup::BeforeOpen(const TopMessage& message) {
    msgText->SetText(message.Text);
    _QuestInfo = message.Quest;
    questImage->GetNode().SetActive(false);
    // A routine left from an earlier message would close this one too soon.
    showing.Stop();
    showing = StartCoroutine(ShowAnim(this), true);
}

Routine TopMessagePopup::ShowAnim(TopMessagePopup* popup) {
    Node& banner = popup->GetNode();
    banner.SetAnchoredPosition({banner.AnchoredPosition().x, Hidden});
    Tweens::MoveAnchoredY(banner, 0, DropSeconds);
    // Counted from the start of the drop, so the banner rests for 1.2 of the 1.5 seconds.
    co_await Seconds(ShowSeconds);
    Tweens::MoveAnchoredY(banner, Hidden, DropSeconds);
    co_await Seconds(DropSeconds);
    popup->Close(false);
}

void TopMessagePopup::SetQuestInfo() {
    if (!_QuestInfo) return;
    const auto& [picture, text] = *_QuestInfo;
    if (picture) questImage->SetSprite(picture);
    dateNum->SetText(text);
    dateNum->GetNode().SetActive(!text.empty());
}

}  // namespace Game
