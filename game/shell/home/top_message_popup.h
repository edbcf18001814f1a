#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"

namespace Game {

struct QuestInfo {
    const Sprite* Picture = nullptr;
    std::string Text;
};

struct TopMessage {
    std::string Type, Text;
    std::optional<QuestInfo> Quest{};  // that it is about
};

// A line that drops in from the upper edge and goes again by itself.
class TopMessagePopup final : public PopupWith<TopMessage> {
public:
    std::string Id() const override { return PageId::TopMessagePopup; }
    bool BlockInQueue() const override { return false; }
    bool EnableRepeatInQueue() const override { return true; }
    void BeforeOpen(const TopMessage& message) override;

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
