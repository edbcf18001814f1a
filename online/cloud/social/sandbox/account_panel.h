#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_button.h"

namespace Pellam::ExternalAccount {

// One person to log in as.
class AccountRow final : public YQButton {
public:
    void Show(const Value& person);

private:
    Handle<Image> picture;
    Handle<Engine::Text> nameText;
    TEMPLATE_FIELDS(AccountRow, YQButton, picture, nameText)
};

// The sandbox asks who the player wants to be.
class AccountPanel final : public UIBaseBehaviour {
public:
    // `chosen` gets the person's id, or nothing when the player has changed his mind.
    void Open(const ValueList& people, std::function<void(const std::string& person)> chosen);

protected:
    void OnFrame() override;

private:
    Prefab rowPrefab;
    Handle<Node> rows;
    Handle<YQButton> cancelButton;
    TEMPLATE_FIELDS(AccountPanel, UIBaseBehaviour, rowPrefab, rows, cancelButton)
};

}  // namespace Pellam::ExternalAccount
