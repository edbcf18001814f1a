/*
 * Puts one of two ribbons on a store card, each with its own icon and two texts, or hides the node
 * when there is no label.
 */
#include "shop/ads_purchases/store/iap_label_ui.h"

#include "game/cards/comm_sprite.h"

namespace Game {

COMPONENT(IapLabelUI)

void IapLabelUI::Set(IAP::IapLabel label) {
    GetNode().SetActive(label != IAP::IapLabel::None);
    if (label == IAP::IapLabel::None) return;
    // Whatever is neither None nor Hot gets the second look.
    const bool hot = label == IAP::IapLabel::Hot;
    icon->SetSprite(hot ? CommSprite::IapHotIcon() : CommSprite::IapMostIcon());
    text1->SetText(LocalizedText(hot ? "txtHot1" : "txtMost1"));
    text2->SetText(LocalizedText(hot ? "txtHot2" : "txtMost2"));
}

}  // namespace Game
