#pragma once

#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "framework/ui/theme.h"
#include "game/data/player/user_context.h"
#include "game/data/player/user_info_base.h"

namespace Game {

enum class GuideType : int;

// The player's record. Features read it and change it through its operations; it is saved with everything
// else.
class UserInfo final : public Model::UserInfoBase, public ISaveable, public SingleInstanceBase<UserInfo> {
public:
    int Exp = 0;
    bool IsMusicOn = true;
    bool IsSoundOn = true;
    bool IsVibrateOn = true;
    bool IsNotificationOn = true;
    bool AutoMoveInKlondike = true;
    std::vector<int> CollectDailyRewardHistory;  // day numbers
    bool CheckUserData = false;                  // compared with the cloud's copy in this run
    DateTime LastShowRewardAdTime;
    DateTime LastShowInterstitalAdTime;
    DateTime LastWatchAdInStore;
    DateTime LastShowFreeRewardTime;
    int SerialNo = 0;  // of the next analytics event
    UserContext Context;
    TodayContext TodayData;
    Pellam::ThemeContext ThemeContext;
    std::vector<GuideType> GuidHistory;
    bool InBlacklist = false;

    // Stars, which the story asks for.
    int Score() const { return score.Get(); }
    void SetScore(int64_t newScore);
    void AddScore(int64_t add) { SetScore(Score() + add); }
    int Gems() const { return gems.Get(); }
    void SetGems(int64_t number);
    void AddGems(int64_t number) { SetGems(Gems() + number); }
    void SetExp(int64_t exp);
    void AddExp(int64_t exp) { SetExp(Exp + exp); }

    // Named counters.
    void AddTimes(const std::string& type, int add);
    int GetTimes(const std::string& type) const;

    // Free uses; for coins, the balance.
    int GetFreeToolTimes(const std::string& toolType) const;
    void AddFreeTool(const std::string& toolType, int add);

    bool HasGuid(GuideType guideType) const;
    void AfterGuid(GuideType guideType);

    // A new date begins today's counts anew.
    void CheckDay();

    void AddBlacklist();
    void ResetShowIntertistialTime();

    // Once, when the game starts.
    void Initial();
    // False when nothing was saved.
    bool ParseData(const ValueMap* dic);

    int SavedCoins = 0;  // at the last save

    std::string SaveId() const override { return "UserInfo"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    std::string_view LogTag() const override { return "UserInfo"; }
    void ParseProfile(const ValueMap& dic);
    void ParseTimes(const ValueMap& dic);
    void ParsePossessions(const ValueMap& dic);
    void ParseHistory(const ValueMap& dic);
    void ParseToday(const std::string& json);
    Counts ReadCounts(const ValueMap& dic, const std::string& key, const Counts& otherwise) const;

    SecurityNumberInt score = 0;
    SecurityNumberInt gems = 0;
};

}  // namespace Game
