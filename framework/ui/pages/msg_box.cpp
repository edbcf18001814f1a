/*
 * Shows a toast from plain text or a text key; without a Toast instance the message is dropped.
 */
#include "framework/ui/pages/msg_box.h"

#include "framework/ui/pages/toast.h"

namespace Pellam {

void MsgBox::Toast(const std::string& msg) {
    if (auto* toast = Pellam::Toast::Instance()) toast->Show(msg);
}

void MsgBox::LocalizationToast(const std::string& tag) {
    Toast(LocalizedText(tag));
}

}  // namespace Pellam
