/*
 * Declares a row that shows one letter and reports a press through a callback, the page that fills
 * a pool of such rows, and the home button with its count. What a press leads to is decided by the
 * page, not by the row.
 */
#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "framework/ui/widgets/count_badge.h"
#include "game/modes/home_feature.h"
#include "game/rewards/reward_item_ui.h"
#include "online/mailbox/system_message_manager.h"

namespace Game {

// A letter.
class InnerBoxItem final : public UIBaseBehaviour {
public:
    // A copy, so it outlives the manager's entry, which goes when the letter is collected.
    SystemMessageEntity Data;

    // May be called again on a pooled row; it replaces the earlier letter and its listener.
    void Initial(const SystemMessageEntity& entity, std::function<void()> collect);

private:
    Handle<YQText> title, describe, rewardNumber;
    Handle<Image> rewardIcon;
    Handle<YQButton> clamButton;
    TEMPLATE_FIELDS(InnerBoxItem, UIBaseBehaviour, title, describe, rewardNumber, rewardIcon, clamButton)
};

// The mailbox. It slides in from the left.
class InnerBoxPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override;
    void CloseButtonClick() override;

private:
    Routine Display();
    Routine SlideOut();
    void Collect(const SystemMessageEntity& letter);

    Handle<ScrollView> scrollRect;
    Prefab itemPrefab;
    Handle<Node> maskContainer, blankContiner;
    Handle<YQButton> maskButton;
    // Empty until BeforeFirstOpen, because it is built from the prefab and the scroll view.
    std::optional<ObjPool> itemPool;
    // Kept so that closing or reopening can stop a Display that still waits.
    RoutineHandle display;
    bool isLeaving = false;
    TEMPLATE_FIELDS(InnerBoxPopup, Popup, scrollRect, itemPrefab, maskContainer, blankContiner, maskButton)
};

// The way to it from the home screen, while something waits.
class InnerBoxIconControl final : public YQButton, public HomeFeature {
public:
    void Renew() override;

protected:
    void Init() override;

private:
    Handle<CountBadge> numerContainer;
    TEMPLATE_FIELDS(InnerBoxIconControl, YQButton, numerContainer)
};

}  // namespace Game
