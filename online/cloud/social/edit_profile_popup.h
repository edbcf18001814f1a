/*
 * Declares a popup with a name field, a confirm button and a scrolling list of pictures, of which
 * one is chosen. The handles and the prefab are listed in TEMPLATE_FIELDS, while the pool and the
 * map are filled by the code as the popup opens.
 */
#pragma once

#include "engine/widgets/input_field.h"
#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"
#include "game/shell/settings/inner_head_image_item_ui.h"

namespace Game {

// The player's name and picture. Whoever opened it learns by `cancelled` whether anything has changed.
class EditProfilePopup final : public Popup {
public:
    std::string Id() const override { return PageId::EditProfilePopup; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override;

private:
    void InitialImageList();
    void SelectCurrent();
    void SetSelected(InnerHeadImageItemUI& item);
    const InnerHeadImageItemUI* Selected() const;
    void Confirm();
    void Publish(const std::string& remark);

    Handle<Engine::InputField> inputText;
    Handle<YQButton> confirmButton;
    Prefab itemPrfab;
    Handle<Node> itemContainer;
    Handle<Engine::ScrollView> scrollRect;
    // Empty until BeforeFirstOpen makes it.
    std::optional<ObjPool> _ObjPool;
    // Borrowed from `_ObjPool`, by ImageName; cleared whenever the items go back.
    OrderedMap<std::string, InnerHeadImageItemUI*> _Images;
    TEMPLATE_FIELDS(EditProfilePopup, Popup, inputText, confirmButton, itemPrfab, itemContainer, scrollRect)
};

}  // namespace Game
