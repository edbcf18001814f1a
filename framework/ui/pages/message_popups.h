#pragma once

#include <functional>
#include <string>

#include "framework/ui/pages/popup.h"

namespace Pellam {

// A message with one button. Opened with the message and, if the button is to say something else, its text.
class MessagePopup final : public Popup {
public:
    std::string Id() const override { return "MessagePopup"; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const Args& inData) override;

private:
    Handle<Text> messageText;
    Handle<YQButton> button;
    TEMPLATE_FIELDS(MessagePopup, Popup, messageText, button)
};

struct MsgData {
    std::string Title, Content, ButtonText;
    std::function<void()> Click;
};

// A message with a title and a button that does something. Opened with a MsgData.
class TipMsgPopup final : public Popup {
public:
    std::string Id() const override { return "TipMsgPopup"; }
    void BeforeOpen(const Args& inData) override;

private:
    Handle<YQText> titleText, contentText;
    Handle<YQButton> okButton;
    TEMPLATE_FIELDS(TipMsgPopup, Popup, titleText, contentText, okButton)
};

}  // namespace Pellam
