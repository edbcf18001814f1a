#pragma once

#include "engine/basics/event.h"
#include "game/data/services/accounts.h"
#include "online/cloud/record/firebase_entity.h"
#include "online/cloud/sdk/firebase_helper.h"
#include "online/leaderboards/leaderboard_records.h"

namespace Game {

// The first step of a path in the cloud's database.
NAMED_ENUM(OperatorType, UserInfo, LeaderBoard, AppSettings, FCM, SystemMessage, Blacklist)

// The one way to the cloud's database. Requests run on worker threads; answers come on the main thread. While
// the cloud isn't ready, nothing is sent and nobody is called back.
class FireBaseManager final : public IFireBaseManager, public SingleInstanceBase<FireBaseManager> {
public:
    Engine::Event<> InitialCompletedAcion;

    bool IsInitialized() const;
    void Initial(const FirebaseConfig& fireBaseConfig);

    // The whole record, in place of the copy that it was compared with. From now on, this run may write to
    // the cloud, until another computer does.
    void UpdateToCloud(const std::optional<FirebaseEntity>& compared = {});
    void UpdateProfile();  // the player's name and picture
    // Single members; refused until this run has compared both records.
    bool UpdateUserInfo(const std::string& id, const ValueMap& data);
    bool UpdateGameData(const FirebaseEntity& entity);
    bool UpdateGameData() override;

    // No entity when the cloud has none.
    using Found = std::function<void(const std::optional<FirebaseEntity>&)>;
    void QueryUserInfo(const std::string& id, Found callBack, std::function<void()> onFailed = nullptr);
    // Those that could be read.
    using AllFound = std::function<void(const OrderedMap<std::string, FirebaseEntity>&)>;
    void QueryUserInfo(std::vector<std::string> ids, AllFound callBack);

    bool CheckMyInfo() override;
    // The cloud has yet to say whether it knows the player.
    bool IsChecking() const { return isChecking; }
    void CheckBlacklist();
    void WriteToken(const std::string& token);

    // ---- boards, rounds against others and messages, in fire_base_boards.cpp. What strangers have written
    // and can't be read is left out.

    using Rows = std::function<void(LeaderboardType, std::vector<LeaderBoardEntity>)>;
    // The lowest score of every band, with what the band is called.
    using Thresholds = std::function<void(LeaderboardType, OrderedMap<int, std::string>)>;
    // `onFailed` when no rows came.
    bool QueryLeaderBoard(LeaderboardType leaderBoardType, Rows onCompleted,
                          Thresholds loadThresholdCompleted, std::function<void()> onFailed = nullptr);

    // The player's messages as JSON, or nothing.
    using Message = std::function<void(const std::optional<std::string>&)>;
    bool GetSystemMessage(Message callBack, std::function<void()> onFailed = nullptr);

    // Null when there are none, or none could be had; at once when the cloud isn't ready.
    using PoolUsers = std::shared_ptr<std::vector<GroupLeaderboardDTO>>;
    void GetGroudLeaderboardUsers(const std::string& path, std::function<void(PoolUsers)> callBack);
    using PoolScores = std::optional<OrderedMap<std::string, int>>;
    void QueryGroupLeaderboardScore(const std::string& path, std::vector<std::string> ids,
                                    std::function<void(const PoolScores&)> callBack);
    bool SaveGroupLeaderboard(const std::string& path, const GroupLeaderboardDTO& entity);
    bool RenewGroupLeaderboardScore(const std::string& path, const std::string& id, int score);

    static std::string GetPath(OperatorType operatorType, const std::string& id);

private:
    bool MayWrite() const;
    void Write(const std::string& id, const ValueMap& members, const std::string& title,
               const std::optional<FirebaseEntity>& compared = {});

    bool isChecking = false;
};

}  // namespace Game
