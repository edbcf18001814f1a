#pragma once

#include "framework/ui/pages/popup.h"
#include "game/events/quests/quests_item_ui.h"
#include "game/modes/home_feature.h"

namespace Game {

// The two quests of the moment: one of each chain.
class QuestsPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void Renew();
    void OnCollect(const Quest& quest);

    Handle<QuestsItemUI> left, right;
    TEMPLATE_FIELDS(QuestsPopup, Popup, left, right)
};

// Slides in from above when a quest is done, and goes again.
class QuestsFinishMessagePopup final : public PopupWith<Quest> {
public:
    std::string Id() const override;
    bool BlockInQueue() const override { return false; }
    bool EnableRepeatInQueue() const override { return true; }
    void BeforeOpen(const Quest& quest) override;

private:
    Routine Slide();

    Handle<Node> banner, questsCompleteFlag;
    Handle<Image> headerImage;
    Handle<YQText> titleText;
    Handle<ProgressBar> progressBar;
    TEMPLATE_FIELDS(QuestsFinishMessagePopup, Popup, banner, questsCompleteFlag, headerImage, titleText,
                    progressBar)
};

// The way to them from the home screen. Its flag says that a reward waits.
class QuestButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::Quests; }
    void Renew() override;
    RoutineHandle AfterLevel(const LevelCompletedData& level) override;
    bool Offer() override;
    // Never without an active quest.
    void SetActive(bool show, bool playAnim) override;

protected:
    void Init() override;

private:
    Handle<Node> newFlag;
    bool isDue = false;    // a level has brought something to look at
    int coinsCounted = 0;  // of the last one
    TEMPLATE_FIELDS(QuestButton, YQButton, newFlag)
};

}  // namespace Game
