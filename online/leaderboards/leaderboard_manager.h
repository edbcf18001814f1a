#pragma once

#include <array>
#include <map>

#include "framework/core/result_entity.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "online/cloud/social/facebook_account.h"
#include "online/leaderboards/leaderboard_records.h"

namespace Game {

// The boards of all players. What was fetched is kept for a day in a file of its own, which is read and
// written in the background, since a board may be long. The friends are those of the account the player has
// signed in with.
class LeaderBoardManager final : public ISaveable, public SingleInstanceBase<LeaderBoardManager> {
public:
    // How far a board is; it can be used when both its halves have come.
    struct Context {
        bool LoadDataSuccess = false, LoadStageThresholdSuccess = false;
        LoadingStatus Status = LoadingStatus::Initial;
        std::vector<LeaderBoardEntity> Data;
        std::map<int, std::string> Thresholds;  // the lowest score of a band, and what the band is called
        DateTime LastRenewTime;

        void Reset();
        void SetData(std::vector<LeaderBoardEntity> rows);
        void SetThreshold(const OrderedMap<int, std::string>& bands);

    private:
        void CheckStatus();
    };

    // A board as the player sees it.
    struct View {
        std::vector<LeaderBoardEntity> Rows;
        LeaderBoardEntity Mine;
        std::string RankText;
    };

    bool IsReading() const { return isReading; }  // the file
    void LoadData(LeaderboardType type);
    bool HasData(LeaderboardType type) const { return Board(type).Status == LoadingStatus::LoadCompleted; }
    bool HasFailed(LeaderboardType type) const { return Board(type).Status == LoadingStatus::Error; }
    View GetData(LeaderboardType type) const;

    std::string SaveId() const override { return "LeaderBoardManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    friend SingleInstanceBase;
    using Boards = std::array<Context, 4>;

    LeaderBoardManager();
    const Context& Board(LeaderboardType type) const { return _Dic[static_cast<size_t>(type)]; }
    Context& Board(LeaderboardType type) { return _Dic[static_cast<size_t>(type)]; }
    void LoadFriendsData(const std::optional<std::vector<Model::AccountInfoEntity>>& friends);
    void LoadDataCompleted(LeaderboardType type, std::vector<LeaderBoardEntity> rows);
    void Take(Boards& read);

    Boards _Dic;
    bool isReading = true, hasChanged = false;
};

}  // namespace Game
