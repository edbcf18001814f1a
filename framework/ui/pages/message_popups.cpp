#include "framework/ui/pages/message_popups.h"

namespace Pellam {

COMPONENT(MessagePopup)
COMPONENT(TipMsgPopup)

void MessagePopup::BeforeFirstOpen() {
    button->AddListener([this] { Close(true); });
}

void MessagePopup::BeforeOpen(const Args& inData) {
    if (inData.empty()) return;
    messageText->SetText(Arg<std::string>(inData, 0));
    if (inData.size() > 1) button->GetNode().GetInChildren<Text>()->SetText(Arg<std::string>(inData, 1));
}

void TipMsgPopup::BeforeOpen(const Args& inData) {
    const auto data = Arg<MsgData>(inData, 0);
    titleText->SetText(data.Title);
    contentText->SetText(data.Content);
    okButton->Text()->SetText(data.ButtonText);
    okButton->RemoveAllListeners();
    okButton->AddListener([this, click = data.Click] {
        Close(false);
        if (click) click();
    });
}

}  // namespace Pellam
