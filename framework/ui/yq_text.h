#pragma once

#include "engine/widgets/text.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/skin_widget.h"

namespace Pellam {

// The label. With a key it speaks the player's language; a template may write the key as its text.
class YQText : public SkinWidget, public ILocalizationBehaviour {
public:
    Engine::Text* TextUI() const { return GetNode().Get<Engine::Text>(); }
    const std::string& Text() const { return TextUI()->GetText(); }
    void SetText(const std::string& value) { TextUI()->SetText(value); }
    const std::string& LocalizationTag() const { return localizationTag; }
    // Without a key: its own. After a language change the label shows its own key again.
    void SetLocalizationText(const std::optional<std::string>& tag = std::nullopt);

    // Seen at the next drawing of the label, where its skin is a gradient.
    void ModifyColor(Color beginC, Color endC, Direction direction, float colorScale);
    void SetActive(bool isActive) { GetNode().SetActive(isActive); }

    void NotifyLanguageChanged() override { SetLocalizationText(); }
    void LanguageChangedBeforeRegister() override { SetLocalizationText(); }
    void BindFields(FieldBinder& binder) override;

protected:
    void Init() override;
    void BeforeDestory() override;
    void RenewBySprite(const Sprite* sprite, bool playAnim) override;

private:
    bool FollowsLanguage() const { return !localizationTag.empty() && localizationAutoRenew; }

    std::string localizationTag;
    bool localizationAutoRenew = true;
    TEMPLATE_NAME(YQText)
};

}  // namespace Pellam
