/*
 * Declares the popup that asks which of two copies of the record shall count, and the item that
 * displays one copy against the other. Two items serve the comparison and a third the
 * confirmation. The popup keeps both copies from its opening on, so that each step can read them.
 */
#pragma once

#include "framework/ui/pages/popup.h"
#include "framework/ui/yq_text.h"
#include "online/cloud/record/firebase_entity.h"

namespace Game {

// One copy of the player's record. What it has more of than the other one shines.
class SynchronizeItem final : public UIBaseBehaviour {
public:
    void Initial(const FirebaseEntity& data, const FirebaseEntity& compare);

private:
    Handle<Text> levelNum, coinNum, diamondNum, saveTimeText;
    TEMPLATE_FIELDS(SynchronizeItem, UIBaseBehaviour, levelNum, coinNum, diamondNum, saveTimeText)
};

struct CopiesToCompare {
    FirebaseEntity Cloud, Local;
};

// Which of two copies shall count?
class SynchronizePopup final : public PopupWith<std::optional<CopiesToCompare>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<CopiesToCompare>& copies) override;

private:
    Routine Compare();
    Routine Confirm(bool useCloud);
    const FirebaseEntity& Info() const { return UseCloud ? copies.Cloud : copies.Local; }

    Handle<Node> compareContainer, confirmContainer;
    Handle<SynchronizeItem> cloudItem, localItem, item;
    Handle<YQButton> cloudButton, localButton, confirmButton, chooseButton;
    Handle<YQText> sourceText;

    // Info() returns a reference into this member, so opening the popup with new copies changes
    // what that reference shows.
    CopiesToCompare copies;
    bool UseCloud = true;
    // The routine started last, Compare or Confirm. A choice stops it before starting the next.
    RoutineHandle turning;
    TEMPLATE_FIELDS(SynchronizePopup, Popup, compareContainer, confirmContainer, cloudItem, localItem, item,
                    cloudButton, localButton, confirmButton, chooseButton, sourceText)
};

}  // namespace Game
