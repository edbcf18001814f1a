/*
 * Fills two message popups with the data of an opening. One keeps the close listener from its
 * first opening; the other replaces its listener, since the action comes with the data.
 */
#include "framework/ui/pages/message_popups.h"

namespace Pellam {

COMPONENT(MessagePopup)
COMPONENT(TipMsgPopup)

void MessagePopup::BeforeFirstOpen() {
    button->AddListener([this] { Close(true); });
}

void MessagePopup::BeforeOpen(const MessageData& data) {
    messageText->SetText(data.Message);
    if (!data.ButtonText.empty()) button->GetNode().GetInChildren<Text>()->SetText(data.ButtonText);
}

void TipMsgPopup::BeforeOpen(const MsgData& data) {
    titleText->SetText(data.Title);
    contentText->SetText(data.Content);
    okButton->Text()->SetText(data.ButtonText);
    okButton->RemoveAllListeners();
    // Copies the action, as data is just a reference, and closes before running it.
    okButton->AddListener([this, click = data.Click] {
        Close(false);
        if (click) click();
    });
}

}  // namespace Pellam
