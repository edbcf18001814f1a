#pragma once

#include "engine/basics/event.h"
#include "framework/core/result_entity.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/data/services/features.h"
#include "game/modes/game_parameters.h"
#include "game/rewards/collect_reward_context.h"
#include "online/cloud/record/fire_base_manager.h"
#include "online/leaderboards/group_rules.h"

namespace Game {

struct GroupLeaderboardParameters {
    int TotalUsers = 0;
    int RenewInterval = 0;
    int LevelInterval = 0;
};

// Rounds against others: for a day or so the stars of won levels count, against people from the cloud and
// some who are invented. The next round comes a day or two later.
class GroupLeaderboardManager final : public IGroupLeaderboardManager,
                                      public ISaveable,
                                      public SingleInstanceBase<GroupLeaderboardManager> {
public:
    // Where the cloud keeps who takes part, and the scores.
    static constexpr auto UserPath = "GroupLeaderboard/NewUser/Users",
                          DataPath = "GroupLeaderboard/NewUser/Data";

    GroupLeaderboardContext Context;
    GroupBoard LeaderBoardList;
    LoadingStatus LoadDataStatus = LoadingStatus::Initial;

    Event<> AfterStart;  // there is a board, of which the player has not been told
    Event<> AfterOver;
    Event<> AfterRenewData;
    Event<int, int> AfterRankChanged;  // from, to

    // Once, before the cloud is asked for anything.
    void Register();
    bool HasStart() const { return hasStart; }
    // From the level where races open.
    void Start();
    void Initial(const GroupLeaderboardParameters& parameters);
    bool IsRunning() const;

    // A level has ended: begins a round if one is due, and counts the stars.
    void AddLevel(const LevelCompletedData& level);
    void CheckStatus();
    void AddScore(int points);

    // Asks for news unless those at hand are fresh, and answers whether it did.
    bool CheckNeedRenew();
    void RenewData();
    // The time is up: settles the round if the service's clock says so, too.
    void CheckEnd();
    const GroupBoard& GetData();
    // The player's own line, as he is now.
    GroupLeaderBoardEntity& Mine();

    bool HasReward() const;
    Rewards GetRewards() const { return GroupRules::RewardOf(Context.MyRank); }
    // Ends the round; none when there is nothing to collect.
    Game::CollectReward CollectReward();

    std::string GetStatusCode() const override;
    void Synachronize(const std::string& statusCode) override;

    std::string SaveId() const override { return "GroupLeaderboardManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadSave();
    bool MayReopen();
    void ListenToPlayer();
    void AfterInitial();
    void AfterLogin();
    void StartTask();
    void ForgetFalseRound();
    void Begin();
    void SaveToCloud();
    void CatchUp();
    void LeaderboardCompleted();
    void LeaderboardOver();
    void SetStatusOver();
    void ShowResult();
    bool NeedReloadUserList() const;

    void LoadUsers();
    void FormGroup(const FireBaseManager::PoolUsers& users);
    void LoadScores(bool renewNames);
    void TakeScores(const FireBaseManager::PoolScores& scores);
    void RenewNames(const std::vector<std::string>& ids);
    void RenewDataCompleted();
    void GoOn();
    void Order();

    GroupLeaderboardParameters Parameters;
    std::string myKey;  // of the player's line
    bool hasStart = false;
    bool _HasSave = false;
};

}  // namespace Game
