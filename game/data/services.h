#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/graphics/sprite.h"
#include "game/common.h"

// Managers of the floors above, as far as those below call them. Until the real one derives from its
// interface and calls Use when the game starts, the interface itself answers: nothing has started, nothing is
// there.
namespace Game {

template <class Interface>
class Registered {
public:
    virtual ~Registered() = default;
    static Interface& Current() { return *Place(); }
    static void Use(Interface& real) { Place() = &real; }

private:
    static Interface*& Place() {
        static Interface inert;
        static Interface* current = &inert;
        return current;
    }
};

// ---- Timed activities

NAMED_ENUM(GameActivityCategory, None, NoAds, FreePlayActivity, TicketDiscountActivity,
           RemoveThreeCardsActivity, RemoveCardsActivity, DeskWildActivity, RedBlackWildActivity,
           FlipupActivity, KeepWinActivity, CollectTargetActivity, AddFiveCardsActivity, BackActivity,
           WildActivity, MagicActivity, ShuffleActivity, AssetRewardActivity, AssetExtraAddRewardActivity)

struct ActivityParameter {
    GameActivityCategory Category = GameActivityCategory::None;
    bool HasStart = false;
    int Stage = 0;  // runs so far
    int Progress = 0;
    DateTime BeginTime;
    DateTime EndTime;
    int EndLevel = 0;  // the player's, when the last run ended
};

struct IGameActivities : Registered<IGameActivities> {
    virtual bool HasStart(GameActivityCategory) { return false; }
    virtual const ActivityParameter* GetActivity(GameActivityCategory) { return nullptr; }
    // Extends a running one.
    virtual void StartActivity(GameActivityCategory, int /*minutes*/) {}
};

// ---- The coins at the top of the screen

struct ICoinController : Registered<ICoinController> {
    virtual void RenewCoinToUI(bool /*anim*/) {}
};

// ---- Ads

struct RewardInfo {
    std::string RewardType;
    int RewardQuantity = 0;
};

struct AdInputParameter {
    std::string Entrance;  // who asks
    std::string RewardType;
    int RewardQuantity = 0;
    std::function<void(const std::optional<RewardInfo>&)> AfterAdClose;  // nothing when nothing was earned
};

struct IMobileAdsHelper : Registered<IMobileAdsHelper> {
    virtual bool EnableShowRewardedAd() { return false; }
    virtual void ShowRewardedAd(const AdInputParameter&) {}
    virtual bool EnableShowInterstitialAd() { return false; }
    virtual void ShowInterstitialAd() {}
    virtual void ShowBannerAd() {}
    virtual void HideBannerAd() {}
    virtual void Pasuse(bool /*isPause*/) {}
};

// ---- The cloud and the telemetry

struct IFireBaseManager : Registered<IFireBaseManager> {
    virtual bool UpdateGameData() { return false; }  // the player's progress
    virtual bool CheckMyInfo() { return false; }     // compares the player's record with its copy
};

struct ICacheHelper : Registered<ICacheHelper> {
    virtual void Quit() {}  // the last upload
    // The picture of the player with that key in the cloud; none while it has yet to be fetched. `module`
    // says who asks.
    virtual const Sprite* GetHeadImage(const std::string& id, const std::string& imageName,
                                       const std::string& module);
};

// The player's account outside the game.
struct ISocialAccount : Registered<ISocialAccount> {
    using LoggedIn = std::function<void(const std::string& userId, const std::string& token)>;
    using Failed = std::function<void(bool cancelled, const std::string& message)>;
    virtual void Login(const LoggedIn&, const Failed& failed);
    virtual void Logout() {}
};

// ---- What only developers' own devices show

struct ITestData : Registered<ITestData> {
    virtual bool IsTestDevice() { return false; }
    virtual void ShowSettingGameInfo() {}
};

// ---- Features that open at a level

struct PiggyBankParameters {
    std::string ProductId;
    int LevelInterval = 0;
    int MaxCoins = 0;
    int CoinIncreaseUnit = 0;
};

struct IPiggyBankManager : Registered<IPiggyBankManager> {
    virtual bool HasStart() const { return false; }
    virtual void Initial(const PiggyBankParameters&) {}
};

struct GroupLeaderboardParameters {
    int TotalUsers = 0;
    int RenewInterval = 0;
    int LevelInterval = 0;
};

struct IGroupLeaderboardManager : Registered<IGroupLeaderboardManager> {
    virtual bool HasStart() const { return false; }
    virtual void Initial(const GroupLeaderboardParameters&) {}
};

struct QuestsParameters {
    bool EnabledDailyQuest = true;
    int RenewInterval = 0;
};

struct IQuestsManager : Registered<IQuestsManager> {
    virtual bool HasStart() const { return false; }
    virtual void Initial(const QuestsParameters&) {}
};

struct MonthlyPassParameters {
    std::string ProductId;
};

struct IMonthlyPassManager : Registered<IMonthlyPassManager> {
    virtual bool HasStart() const { return false; }
    virtual bool HasStartInCurrentSession() const { return false; }
    virtual void Initial(const MonthlyPassParameters&) {}
};

struct GiftPackageParameters {
    int CoinThreshold = 0;
    int Interval = 0;
    double ValidTime = 0;
    std::string ImageUri;
};

struct IGiftPackageManager : Registered<IGiftPackageManager> {
    virtual bool HasStart() const { return false; }
    virtual bool HasShowInSeesion() const { return false; }
    virtual void Initial(const GiftPackageParameters&) {}
};

}  // namespace Game
