#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"

namespace Game {

// What becomes of the player's data. It can be opened with another text.
class ConsentPopup final : public PopupWith<std::optional<std::string>> {
public:
    std::string Id() const override { return PageId::ConsentPopup; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<std::string>& text) override;

private:
    Handle<YQButton> okButton, linkButton;
    Handle<YQText> contentText;
    TEMPLATE_FIELDS(ConsentPopup, Popup, okButton, linkButton, contentText)
};

}  // namespace Game
