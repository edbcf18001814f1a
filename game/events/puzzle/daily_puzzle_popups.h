#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_inputs.h"
#include "game/modes/home_feature.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// A day in the calendar.
class DailyPuzzleItem final : public YQButton {
public:
    DateTime Day;

    // Before the first of the month there are blank ones. A score of -1: not completed.
    void SetBlank();
    void Initial(DateTime day, int score, std::function<void(DailyPuzzleItem&)> click);
    void SetSelect(bool isSelected);
    void SetStar(int score, bool anim);

private:
    Handle<Node> contentContainer, todayContainer, selectedContainer, completedCotainer;
    Handle<YQText> dayText;
    TEMPLATE_FIELDS(DailyPuzzleItem, YQButton, contentContainer, todayContainer, selectedContainer,
                    completedCotainer, dayText)
};

NAMED_ENUM(PlayStatus, Free, ByCoin, ByWatchAd)

// Plays the chosen day, and says what that costs.
class ComplexDailyPuzzleButton final : public YQButton {
public:
    PlayStatus Status = PlayStatus::Free;
    void SetStatus(PlayStatus status);

private:
    Handle<Node> freeContianer, byCoinContainer, byWatchAdContainer;
    Handle<YQText> costCoinText;
    TEMPLATE_FIELDS(ComplexDailyPuzzleButton, YQButton, freeContianer, byCoinContainer, byWatchAdContainer,
                    costCoinText)
};

// What so many stars in a month bring.
class DailyPuzzleRewardItem final : public UIBaseBehaviour {
public:
    void Initial(int coins) { rewardText->SetText(std::to_string(coins)); }
    void SetGeted(bool geted) { getedIcon->SetActive(geted); }

private:
    Handle<Node> getedIcon;
    Handle<YQText> rewardText;
    TEMPLATE_FIELDS(DailyPuzzleRewardItem, UIBaseBehaviour, getedIcon, rewardText)
};

// A month of puzzles. Today's is free; an ad opens an earlier one or, where there are no ads, coins do.
// Opened with a result, it celebrates that.
class DailyPuzzleMainPopup final : public PopupWith<std::optional<DailyPuzzleResult>> {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void LoadData() override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<DailyPuzzleResult>& result) override;

private:
    void Display();
    void ChangeMonth(int by);
    void ShowScore(int score);
    void SelectDefaultDay();
    void Click(DailyPuzzleItem& item);
    void UpdateButton();
    void Play();
    void WatchAd(DateTime day);
    void Pay(DateTime day);
    void OpenDay(DateTime day, const std::string& how, const std::string& remark);
    void StartDay(DateTime day);
    Routine ShowAnim();

    Handle<YQText> titleText, scoreText;
    Handle<Node> calendarContainer, receiveIcon;
    Prefab itemPrefab;
    Handle<ProgressBar> progressBar;
    Handle<Image> scoreImage;
    Handle<ComplexDailyPuzzleButton> playDailyPuzzleButton;
    Handle<YQButton> preButton, nextButton;
    std::vector<Handle<DailyPuzzleRewardItem>> rewards;
    std::vector<Handle<DailyPuzzleItem>> _Items;  // as many as a month may need
    Handle<DailyPuzzleItem> _SelectedItem;
    DateTime _Today;             // when the calendar was opened last
    CollectReward _MonthReward;  // owed, but not shown yet
    TEMPLATE_FIELDS(DailyPuzzleMainPopup, Popup, titleText, scoreText, calendarContainer, receiveIcon,
                    itemPrefab, progressBar, scoreImage, playDailyPuzzleButton, preButton, nextButton,
                    rewards)
};

// How a puzzle went. Leads back to the calendar, or to another try.
class DailyPuzzleOverPopup final : public PopupWith<DailyPuzzleResult> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const DailyPuzzleResult& result) override;
    void CloseButtonClick() override;

private:
    Handle<Node> winContainer, failedContainer;
    Handle<Image> resultIcon;
    Handle<YQText> resultText;
    Handle<YQButton> okButton, replayButton;
    DailyPuzzleResult _Data;
    TEMPLATE_FIELDS(DailyPuzzleOverPopup, Popup, winContainer, failedContainer, resultIcon, resultText,
                    okButton, replayButton)
};

// Leads to the calendar. The flag says that today's puzzle waits.
class DailyPuzzleButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::DailyPuzzle; }
    void Renew() override;
    RoutineHandle AfterLevel(const LevelCompletedData& level) override;
    bool Offer() override;

protected:
    void Init() override;

private:
    bool hasPlayed = false;  // in this run
    Handle<Node> newFalg;
    TEMPLATE_FIELDS(DailyPuzzleButton, YQButton, newFalg)
};

// A month without a gap.
class DailyPuzzleRewardPopup final : public Popup {
public:
    std::string Id() const override;

private:
    TEMPLATE_FIELDS(DailyPuzzleRewardPopup, Popup)
};

}  // namespace Game
