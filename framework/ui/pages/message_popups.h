#pragma once

#include <functional>
#include <string>

#include "framework/ui/pages/popup.h"

namespace Pellam {

struct MessageData {
    std::string Message;
    std::string ButtonText{};  // left empty, the button says what its template says
};

// A message with one button.
class MessagePopup final : public PopupWith<MessageData> {
public:
    std::string Id() const override { return "MessagePopup"; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const MessageData& data) override;

private:
    Handle<Text> messageText;
    Handle<YQButton> button;
    TEMPLATE_FIELDS(MessagePopup, Popup, messageText, button)
};

struct MsgData {
    std::string Title, Content, ButtonText;
    std::function<void()> Click;
};

// A message with a title and a button that does something.
class TipMsgPopup final : public PopupWith<MsgData> {
public:
    std::string Id() const override { return "TipMsgPopup"; }
    void BeforeOpen(const MsgData& data) override;

private:
    Handle<YQText> titleText, contentText;
    Handle<YQButton> okButton;
    TEMPLATE_FIELDS(TipMsgPopup, Popup, titleText, contentText, okButton)
};

}  // namespace Pellam
