/*
 * Shows a list of people and reports which one was picked. Open makes a row for each person, and a
 * row, the cancel button and the back key all end in the same closure, which removes the panel and
 * then passes on the id.
 */
#include "online/cloud/social/sandbox/account_panel.h"

#include "engine/graphics/pictures.h"
#include "engine/input/keys.h"
#include "engine/motion/tween.h"
#include "engine/scene/templates.h"

namespace Pellam::ExternalAccount {

COMPONENT(AccountRow)
COMPONENT(AccountPanel)

void AccountRow::Show(const Value& person) {
    const std::string id = person["id"].ToString();
    GetNode().name = "person" + id;
    nameText->SetText(person["name"].ToString());
    picture->SetSprite(Pictures::Find("Images/People/" + id));
}

void AccountPanel::Open(const ValueList& people, std::function<void(const std::string& person)> chosen) {
    const auto choose = [this, chosen](const std::string& person) {
        GetNode().Destroy();
        chosen(person);
    };
    for (const Value& person : people) {
        AccountRow& row = *Templates::Create(rowPrefab, *rows).Get<AccountRow>();
        row.Show(person);
        // The id is copied, since `people` belongs to the caller and may be gone by the time of
        // the click.
        row.AddListener([choose, id = person["id"].ToString()] { choose(id); });
    }
    cancelButton->AddListener([choose] { choose(""); });
    CanvasGroup().alpha = 0;
    Tweens::Fade(GetNode(), 1, 0.2f);
}

void AccountPanel::OnFrame() {
    if (!Keys::BackWentDown()) return;
    Keys::TakeBack();
    cancelButton->InvokeClick();
}

}  // namespace Pellam::ExternalAccount
