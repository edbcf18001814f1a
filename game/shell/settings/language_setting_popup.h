/*
 * Declares a row for one language and the popup that holds the rows, builds them from a pool and
 * keeps one of them marked.
 */
#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"

namespace Game {

// A language to choose, by its own name.
class LanguageSettingItem final : public YQButton {
public:
    using ClickAction = std::function<void(const LanguageEntity&)>;

    LanguageEntity Data;
    bool IsSelected = false;

    void Initial(const LanguageEntity& data, bool isSelected, ClickAction clickAction);
    void RenewStatus(bool isSelected);

private:
    Handle<Node> selectedIcon;
    TEMPLATE_FIELDS(LanguageSettingItem, YQButton, selectedIcon)
};

// The languages. A tap only marks one; the button below lets the game speak it.
class LanguageSettingPopup final : public Popup {
public:
    std::string Id() const override { return PageId::LanguageSettingPopup; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    // Marks the row with this code and clears the others; a code without a row leaves none marked.
    void RenewStatus(LanguageCode code);
    void JumpToCollectPos();
    const LanguageSettingItem* Selected() const;
    void Confirm();

    Handle<YQButton> confirmButton;
    Handle<ScrollView> scrollRect;
    Handle<Node> itemsContainer;
    Prefab itemPrefab;
    // Empty until BeforeFirstOpen, because the pool is built from the prefab and the scroll view's
    // node.
    std::optional<ObjPool> _ItemPool;
    // Plain pointers to the pool's objects, one per language and kept from one opening to the
    // next.
    std::vector<LanguageSettingItem*> _Items;
    TEMPLATE_FIELDS(LanguageSettingPopup, Popup, confirmButton, scrollRect, itemsContainer, itemPrefab)
};

}  // namespace Game
