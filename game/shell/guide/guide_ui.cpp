/*
 * Shows hint boxes with a text and a button, and tells whether any is open. GuideUI picks the
 * widget for a request; the widget then sets text and action, its size, its place and its fade, in
 * that order, because the place depends on the size. ShowTip and HideTip end in AfterShow and
 * AfterHide, while HasGuidMsgPopup goes by the counter `open`.
 */
#include "game/shell/guide/guide_ui.h"

#include "engine/motion/tween.h"
#include "engine/scene/templates.h"
#include "framework/core/reports/log.h"

namespace Game {

COMPONENT(GuideWidget)
COMPONENT(GuideUI)

namespace {
constexpr float ButtonRoom = 100, Distance = 120;
constexpr float TipFade = 0.3f, SlowTipFade = 0.5f;
}  // namespace

void GuideWidget::Init() {
    // Kept because Show changes the size, and each later size must start from the original one.
    defaultSize = uiContainer->Size();
}

void GuideWidget::Initial(const std::string& msg, const Action& clickAction, const Node* decoration) {
    if (!msg.empty()) message->SetText(msg);
    // Old listeners go only when a new action replaces them; otherwise one tap would run the
    // actions of earlier shows too. Without a new action the old ones stay.
    if (clickAction) button->RemoveAllListeners();
    if (button->ActiviSelf()) button->SetInteractable(true);
    Initial(clickAction, decoration);
}

// Adds to the listeners already there; clearing them is left to the overload with a message.
void GuideWidget::Initial(const Action& clickAction, const Node* decoration) {
    if (clickAction) button->AddListener(clickAction);
    if (decoration) CloneUI(*decoration);
}

void GuideWidget::CloneUI(const Node& decoration) {
    if (cloneUIContainer) Templates::Copy(decoration, *cloneUIContainer).SetActive(true);
}

void GuideWidget::Show(const std::string& msg, const Action& clickAction, Vec3 pos, bool showButton,
                       float delay, float animDuration, const std::string& buttonText) {
    Initial(msg, clickAction);
    if (!buttonText.empty()) btnText->SetText(buttonText);
    // Taken from the default, not the current size: a box 400 high is 300 without its button,
    // however often it is shown.
    uiContainer->SetSize(defaultSize - Vec2{0, showButton ? 0 : ButtonRoom});
    button->RectT().SetActive(showButton);
    Place(pos);
    Show(delay, animDuration);
}

void GuideWidget::Place(Vec3 pos) {
    if (pos == Stay) return;
    if (pos == Centre) return GetNode().SetLocalPosition({});
    GetNode().SetWorldPosition(pos);
    // The world position is set first only to get its local height; x is then centred. A box 300
    // high has its position raised by 150 + 120 = 270 above that point.
    GetNode().SetLocalPosition({0, GetNode().LocalPosition().y + uiContainer->Size().y / 2 + Distance});
}

void GuideWidget::Show(float delay, float animDuration) {
    // An earlier fade would write over the alpha. During the delay the box is already active, but
    // invisible.
    Tweens::Kill(GetNode());
    CanvasGroup().alpha = 0;
    GetNode().SetActive(true);
    Tweens::Fade(GetNode(), 1, animDuration).SetDelay(delay);
}

// ---- all of them

bool GuideUI::HasGuidMsgPopup() const {
    Log::Debug("GuideUI", std::to_string(open));
    return open > 0;
}

void GuideUI::ClearAllGuide() {
    for (const Tip* tip : {&commonMsgGuid, &shuffleToolGuid, &bonusWordGuid, &watchAdGuid, &removeAdGuid})
        HideTip(*tip);
    // Set after the loop, because HideTip calls AfterHide even for tips that weren't showing.
    open = 0;
}

void GuideUI::ShowCommonMsg(const std::string& msg, bool showButton, const Action& clickAction, Vec3 pos,
                            float delay, float animDuration) {
    if (commonMsgGuid) commonMsgGuid->Show(msg, clickAction, pos, showButton, delay, animDuration);
    AfterShow();
}

void GuideUI::FirstLevelGuid(bool isShow, const std::string& text, Vec3 pos, bool showAnim, float delay) {
    if (!isShow) return HideCommonMsg();
    // Without the animation the fade takes 0 seconds, but the delay still applies.
    ShowCommonMsg(text, false, nullptr, pos, delay, showAnim ? SlowTipFade : 0);
}

void GuideUI::ShowShuffleToolGuid(bool isShow, const Action& clickAction, float delay) {
    ShowTip(shuffleToolGuid, isShow, clickAction, delay, SlowTipFade);
}

void GuideUI::ShowBonusWordGuide(bool isShow, const Action& clickAction) {
    ShowTip(bonusWordGuid, isShow, clickAction, 0, TipFade);
}

void GuideUI::ShowWatchAdGuide(bool isShow, const Action& clickAction) {
    ShowTip(watchAdGuid, isShow, clickAction, 0, TipFade);
}

void GuideUI::ShowRemoveAdGuide(bool isShow, const Action& clickAction) {
    ShowTip(removeAdGuid, isShow, clickAction, 0, TipFade);
}

void GuideUI::ShowTip(const Tip& tip, bool isShow, const Action& clickAction, float delay,
                      float animDuration) {
    if (!isShow) return HideTip(tip);
    // The empty text leaves the message as it is, and Stay leaves the box where it stands.
    if (tip) tip->Show("", clickAction, GuideWidget::Stay, true, delay, animDuration);
    AfterShow();
}

void GuideUI::HideTip(const Tip& tip) {
    if (tip) tip->Hide();
    AfterHide();
}

}  // namespace Game
