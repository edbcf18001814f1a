#pragma once

#include "engine/basics/event.h"
#include "engine/graphics/sprite.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/events/quests/quest_entity.h"
#include "game/modes/game_parameters.h"

namespace Game {

struct QuestsParameters {
    bool EnabledDailyQuest = true;
    int RenewInterval = 0;
};

// The player's quests. Every day brings a new set of two chains, one about cards and winnings, one about
// streaks; of each chain one quest is active at a time, for two hours.
class QuestsManager final : public ISaveable, public SingleInstanceBase<QuestsManager> {
public:
    static constexpr int LoginQuestId = 1, CollectStarQuestId = 2;

    struct QuestContext {
        DateTime LastTime;  // of the last selection
        int LastIndex = -1;
        bool HasPopup = false;  // the player has seen today's
        // The last quest of the chain ended unfinished.
        bool LevelsRanOut = false, StreaksRanOut = false;
    };

    QuestContext Context;
    std::vector<Quest> Quests;
    Event<const Quest&> StatusChangedAction;

    bool HasStart() const { return hasStart; }
    // From the level where quests open.
    void Start();
    void Initial(const QuestsParameters& parameters);

    // A new date brings new quests. What was finished and not collected stays, first in its chain.
    void CheckDay();
    // Starts the next quest of every chain that has none. Answers whether there was one.
    bool ActiveDailyQuest();
    // Feeds what is active. Answers whether a stage was completed.
    bool AddProgress(int triggerId, int value);
    // What a level of the main game brings. Answers whether the player should be shown his quests.
    bool AddLevel(const LevelCompletedData& level);
    Rewards CollectRewards(QuestEntity& quest) { return quest.StageDetail.Collect(); }
    void AfterCollectReward(const Quest& quest);

    // The active one of a chain, or none.
    Quest ActiveOfLevels() const { return Active(true); }
    Quest ActiveOfStreaks() const { return Active(false); }
    Quest Find(int id) const;
    static const Sprite* GetSprite(const QuestEntity& quest);

    // How much a stage of the quests with a formula of their own asks for.
    static int CalculateStageNumber(int stage);
    static int CollectStarNumber(int stage);

    std::string SaveId() const override { return "QuestsManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadSave();
    void ReadQuests(const std::string& json);
    void CheckQuests();
    void ResumeQuests();
    void NewDailyQuests();
    void RemoveDailyQuests();
    Quest Active(bool ofLevels) const;
    bool ActivateNext(bool ofLevels);
    void AddTimerToQuest(const Quest& quest);
    void QuestCompleted(const Quest& quest);
    void QuestExpired(const Quest& quest);
    bool RemoveIfOver(const Quest& quest);

    bool& RanOut(const QuestEntity& quest);

    bool hasStart = false;
    bool enabledDailyQuest = true;
};

// A day's quests, none of them active yet.
std::vector<Quest> SelectTodayQuest(DateTime today, bool isVeryEasy);

}  // namespace Game
