/*
 * Runs the menu shown during a level, with its sound switches, ways out and two lists of card
 * skins. BeforeFirstOpen wires the buttons and lets Display build one back and one front item per
 * skin; BeforeOpen then refreshes the switches and sorts the items. A tap on a skin ends in Click,
 * which either uses an owned skin or leads to the popup that sells it.
 */
#include "game/shell/pause/pause_in_game_popup.h"

#include <ranges>

#include "engine/scene/templates.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/comm_outside.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"

namespace Game {

COMPONENT(PauseInGamePopup)

namespace {

// The player's own first, each kind in its old order.
void Sort(const std::vector<Handle<CardSkinItem>>& skins) {
    // Goes backwards because each owned skin is moved to the very front, so the last one moved
    // stands first. With A, C and D owned and B locked, D, C and A are moved in turn, which gives
    // A, C, D, B.
    for (const auto& skin : skins | std::views::reverse) {
        skin->UpdateUI();
        if (!skin->IsLock()) skin->GetNode().SetSiblingIndex(0);
    }
}

}  // namespace

std::string PauseInGamePopup::Id() const {
    return PageId::PauseInGamePopup;
}

void PauseInGamePopup::BeforeFirstOpen() {
    helpButton->AddListener([this] {
        PopupManager::Instance().Enqueue(PageId::PlayHelpPopup);
        Close(true);
    });
    feedbackButton->AddListener([this] {
        CommHelper::SendEmail();
        Close(true);
    });
    endLevelButton->AddListener([this] {
        Close(false);
        MessageHub::Instance().Broadcast(MessageId::EndLevel);
    });
    shareButton->AddListener([this] {
        Close(false);
        CommHelper::LocalShare();
    });
    musicButton->AddListener([this] { musicButton->SetStatus(CommHelper::SwitchMusic()); });
    soundButton->AddListener([this] { soundButton->SetStatus(CommHelper::SwitchSound()); });
    cardBackTitle->AddListener([this] { SetSelected(true); });
    cardFrontTitle->AddListener([this] { SetSelected(false); });
    SetSelected(true);
    // The items must exist before BeforeOpen can sort them.
    Display();
}

void PauseInGamePopup::BeforeOpen() {
    musicButton->SetStatus(UserInfo::Instance().IsMusicOn);
    soundButton->SetStatus(UserInfo::Instance().IsSoundOn);
    // A skin may have been bought since the menu was last open, so locks and order are brought up
    // to date at each opening.
    Sort(_CardBackItems);
    Sort(_CardFrontItems);
}

void PauseInGamePopup::SetSelected(bool selectCardBack) {
    cardBackTitle->RectT().Find("onContainer")->SetActive(selectCardBack);
    cardFrontTitle->RectT().Find("onContainer")->SetActive(!selectCardBack);
    cardBackContainer->SetActive(selectCardBack);
    cardFrontContainer->SetActive(!selectCardBack);
}

// ---- card skins

void PauseInGamePopup::Display() {
    for (const auto& [id, skin] : CardManager::Instance().Images) {
        _CardBackItems.push_back(AddSkin(*cardBackItemsContainer, skin, false));
        _CardFrontItems.push_back(AddSkin(*cardFrontItemsContainer, skin, true));
    }
}

CardSkinItem& PauseInGamePopup::AddSkin(Node& list, const CardSprites& skin, bool isFront) {
    const CardContext& context = CardManager::Instance().Context;
    auto& item = Templates::Create<CardSkinItem>(itemPrefab, list);
    item.Initial(skin.Id, isFront, isFront ? skin.Demo : skin.Bkg,
                 [this](CardSkinItem& tapped) { Click(tapped); });
    // Backs and fronts are compared with different names in the context, so each list has its own
    // mark.
    item.SetSelected(skin.Id == (isFront ? context.UsedFrontName : context.UsedBkgName));
    return item;
}

void PauseInGamePopup::Click(CardSkinItem& cardSkin) {
    CardManager& cards = CardManager::Instance();
    if (cardSkin.IsLock()) {
        // The item carries only the id, so the sprites are fetched from Images. The lookup with at
        // needs each key there to equal its skin's Id, and throws if the key is absent.
        PopupManager::Instance().Enqueue(PageId::BuyCardSkinlPopup,
                                         CardSkinOffer{cards.Images.at(cardSkin.Id), cardSkin.IsFront});
        return Close(true);
    }
    // The skin is in use already, so there is nothing to change or save.
    if (cardSkin.IsSelected) return;
    // Only the list of the tapped kind is marked anew; choosing a front leaves the chosen back as
    // it is.
    for (const auto& skin : cardSkin.IsFront ? _CardFrontItems : _CardBackItems)
        skin->SetSelected(skin == &cardSkin);
    cards.ChangeSkin(cardSkin.Id, cardSkin.IsFront);
    SaveManager::Instance().SaveInBackground();
}

}  // namespace Game
