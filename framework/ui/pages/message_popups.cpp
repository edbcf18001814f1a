#include "framework/ui/pages/message_popups.h"

namespace Pellam {

COMPONENT(MessagePopup)
COMPONENT(TipMsgPopup)

namespace {

template <class... Kinds>
Value ValueOf(const std::any& item) {
    Value value;
    const auto take = [&](const auto* content) {
        if (content) value = *content;
    };
    (take(std::any_cast<Kinds>(&item)), ...);
    return value;
}

// Numbers are shown too.
std::string TextOf(const std::any& item) {
    return ValueOf<std::string, const char*, bool, int, int64_t, float, double>(item).ToString();
}

}  // namespace

void MessagePopup::BeforeFirstOpen() {
    button->AddListener([this] { Close(true); });
}

void MessagePopup::BeforeOpen(const Args& inData) {
    if (inData.empty()) return;
    messageText->SetText(TextOf(inData[0]));
    if (inData.size() > 1) button->GetNode().GetInChildren<Text>()->SetText(TextOf(inData[1]));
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
