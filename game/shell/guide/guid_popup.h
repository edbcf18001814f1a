#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/records/guid_parameters.h"
#include "game/shell/guide/guide_touch_filter.h"

namespace Game {

// Shows the player what to touch: everything else is dark and takes no touch. It ends by itself as soon as
// that can't be touched, or seen, any more.
class GuidPopup final : public PopupWith<GuidParameters>, public PointerListener {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    bool EnableRepeatInQueue() const override { return true; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const GuidParameters& request) override;
    void BeforeClose() override { Clear(); }
    double AppearedAt() const override;
    void OnPointerClick(const PointerEvent&) override;

protected:
    void OnFrame() override;

private:
    Routine Display();
    void Clear();
    bool TargetIsThere() const;
    bool CanBeAnswered() const;
    void WaitForAnswer();
    void PointAtTarget();
    Rect AreaOf(const Node& node) const;
    Rect Lit(const Rect& target) const;
    bool ShowsFinger() const { return parameters.FingerFade || parameters.FingerDrag; }
    void AnimArrow();
    void AnimFinger();

    Handle<Node> InteractControlLayer, commonContainer, textContainer, pointer, guideArrow, guideFinger, tail;
    Handle<GuideTouchFilter> touchFilter;
    Handle<YQText> guideText;
    Handle<YQButton> okButton;
    GuidParameters parameters;
    RoutineHandle display;
    bool shown = false;
    int guides = 0;  // so far
    TEMPLATE_FIELDS(GuidPopup, Popup, InteractControlLayer, commonContainer, textContainer, pointer,
                    guideArrow, guideFinger, tail, touchFilter, guideText, okButton)
};

}  // namespace Game
