/*
 * Fills a label from its localization key and keeps it in step with the language while
 * localizationAutoRenew is on. BindFields must run before Init, which decides by the key whether
 * to register.
 */
#include "framework/ui/yq_text.h"

#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(YQText)

void YQText::BindFields(FieldBinder& binder) {
    SkinWidget::BindFields(binder);
    std::string text;
    binder.All("text, localizationTag, localizationAutoRenew", text, localizationTag, localizationAutoRenew);
    // A text such as "txt_play" becomes the key unless one is given.
    if (localizationTag.empty() && text.starts_with("txt")) localizationTag = text;
}

void YQText::Init() {
    SkinWidget::Init();
    if (!TextUI()) {
        Log::Error(ClassName(), "缺少Text组件");
        return;
    }
    // Clears the raw key from the label, so the player doesn't see it where no registration
    // follows.
    if (Text() == localizationTag) SetText("");
    if (FollowsLanguage()) LocalizationManager::Instance().Register(*this);
}

void YQText::BeforeDestory() {
    if (FollowsLanguage()) LocalizationManager::Instance().UnRegister(*this);
}

void YQText::SetLocalizationText(const std::optional<std::string>& tag) {
    // A key without a translation empties the label.
    SetText(LocalizationManager::Instance().GetLocalizationText(tag.value_or(localizationTag)).value_or(""));
}

void YQText::ModifyColor(Color beginC, Color endC, Direction direction, float colorScale) {
    skin.beginColor = beginC;
    skin.endColor = endC;
    skin.direction = direction;
    skin.colorScale = colorScale;
}

void YQText::RenewBySprite(const Sprite*, bool) {
    Log::Error(ClassName(), "文本控件不支持sprite资源");
}

}  // namespace Pellam
