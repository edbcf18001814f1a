/*
 * A button that shows a player's picture and remembers its key and whether it is selected. Initial
 * prepares it for a list, while an item with registerEvent set renews itself from the player's
 * profile when EditProfile is broadcast.
 */
#include "game/shell/settings/inner_head_image_item_ui.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "game/data/player/user_info_ex.h"

namespace Game {

COMPONENT(InnerHeadImageItemUI)

void InnerHeadImageItemUI::Init() {
    YQButton::Init();
    if (!registerEvent) return;
    // Holds a handle and tests it, since the message can come after the item is gone.
    MessageHub::Instance().AddListener(MessageId::EditProfile, [self = Handle(this)](const Args&) {
        if (self) self->Renew(UserInfoEx::GetHeadeImage(UserInfo::Instance()));
    });
}

void InnerHeadImageItemUI::Initial(const SourceItem<const Sprite*>& sprite,
                                   std::function<void(InnerHeadImageItemUI&)> onClick) {
    Renew(sprite);
    SeStatus(false);
    RemoveAllListeners();
    // Without an action the button gets no listener.
    if (onClick) AddListener([this, onClick = std::move(onClick)] { onClick(*this); });
}

// Until a picture has arrived, the one before stays.
void InnerHeadImageItemUI::Renew(const SourceItem<const Sprite*>& sprite) {
    ImageName = sprite.Key;
    if (sprite.Value) headImage->SetSprite(sprite.Value);
}

void InnerHeadImageItemUI::SeStatus(bool isSelected) {
    HasSelected = isSelected;
    // The background is optional, so an item can do without one.
    if (selectedBackground) selectedBackground->SetActive(isSelected);
}

}  // namespace Game
