#pragma once

#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// A message with a button, beside what it speaks of.
class GuideWidget final : public UIBaseBehaviour {
public:
    using Action = std::function<void()>;

    // Places for Show, beside any point of the screen.
    static constexpr Vec3 Stay{0, 0, 0}, Centre{1, 1, 1};

    // What is empty stays as it was. The decoration is copied from another node.
    void Initial(const std::string& msg, const Action& clickAction, const Node* decoration = nullptr);
    // Adds to what the button does.
    void Initial(const Action& clickAction, const Node* decoration = nullptr);
    void CloneUI(const Node& decoration);

    // Over the point, in the middle of the screen's width.
    void Show(const std::string& msg, const Action& clickAction, Vec3 pos, bool showButton, float delay,
              float animDuration, const std::string& buttonText = "");
    void Show(float delay, float animDuration);
    void Hide() { GetNode().SetActive(false); }

protected:
    void Init() override;

private:
    void Place(Vec3 pos);

    Handle<Node> uiContainer;
    Handle<YQText> message, btnText;
    Handle<YQButton> button;
    OptionalHandle<Node> cloneUIContainer;
    Vec2 defaultSize;
    TEMPLATE_FIELDS(GuideWidget, UIBaseBehaviour, uiContainer, message, btnText, button, cloneUIContainer)
};

// The tips that stand on the screen, and how many of them are open.
class GuideUI : public UIBaseBehaviour {
public:
    using Action = GuideWidget::Action;

    int GuidCounter() const { return open; }
    bool HasGuidMsgPopup() const;
    virtual void ClearAllGuide();

    void ShowCommonMsg(const std::string& msg, bool showButton, const Action& clickAction, Vec3 pos,
                       float delay, float animDuration);
    void HideCommonMsg() { HideTip(commonMsgGuid); }
    void FirstLevelGuid(bool isShow, const std::string& text, Vec3 pos, bool showAnim, float delay);
    void ShowShuffleToolGuid(bool isShow, const Action& clickAction, float delay);
    void ShowBonusWordGuide(bool isShow, const Action& clickAction);
    void ShowWatchAdGuide(bool isShow, const Action& clickAction);
    void ShowRemoveAdGuide(bool isShow, const Action& clickAction);

    // For messages that others show.
    void AfterShow() { ++open; }
    void AfterHide() { open = std::max(0, open - 1); }

private:
    using Tip = OptionalHandle<GuideWidget>;
    void ShowTip(const Tip& tip, bool isShow, const Action& clickAction, float delay, float animDuration);
    void HideTip(const Tip& tip);

    Tip commonMsgGuid, shuffleToolGuid, bonusWordGuid, watchAdGuid, removeAdGuid;
    int open = 0;
    TEMPLATE_FIELDS(GuideUI, UIBaseBehaviour, commonMsgGuid, shuffleToolGuid, bonusWordGuid, watchAdGuid,
                    removeAdGuid)
};

}  // namespace Game
