#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"

namespace Game {

// A line that drops in from the upper edge and goes again by itself. Opened with the kind of message, its
// text and, if it is about a quest, a QuestInfo.
class TopMessagePopup final : public Popup {
public:
    using QuestInfo = std::pair<const Sprite*, std::string>;

    std::string Id() const override { return PageId::TopMessagePopup; }
    bool BlockInQueue() const override { return false; }
    bool EnableRepeatInQueue() const override { return true; }
    void BeforeOpen(const Args& inData) override;

    void SetQuestInfo();

private:
    static Routine ShowAnim(TopMessagePopup* popup);

    Handle<Text> msgText;
    Handle<Image> questImage;
    Handle<Text> dateNum;
    std::optional<QuestInfo> _QuestInfo;
    RoutineHandle showing;
    TEMPLATE_FIELDS(TopMessagePopup, Popup, msgText, questImage, dateNum)
};

}  // namespace Game
