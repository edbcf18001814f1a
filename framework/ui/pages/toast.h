#pragma once

#include <string>

#include "engine/motion/tween.h"
#include "framework/core/behaviour/singleton_component.h"
#include "framework/ui/yq_text.h"

namespace Pellam {

// One line that tells the player how something went. It has no queue: the newest message wins.
class Toast final : public SingletonComponent<Toast> {
public:
    float DisplaySeconds = 2;

    void Show(const std::string& msg);
    void Hide(bool showAnim);

protected:
    void Init() override;
    void OnFrame() override;

private:
    void FitPanel();
    void FadeTo(float alpha);

    Handle<Text> displayText;
    Handle<Node> contianer;
    float time = 0;  // until it hides
    Tween fade;
    TEMPLATE_FIELDS(Toast, BaseBehaviour, displayText, contianer)
};

}  // namespace Pellam
