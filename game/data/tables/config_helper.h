#pragma once

#include <string>
#include <vector>

#include "engine/basics/record.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/single_instance.h"
#include "framework/ui/sound_manager.h"
#include "game/common.h"

namespace Game {

// Every tunable, with its built-in value. The stored and the remote configuration may change the fields
// listed at RECORD at any time, so ask here whenever you decide. A start level of 99999 means that a feature
// is off.
class ConfigHelper final : public SingleInstanceBase<ConfigHelper> {
public:
    // Levels
    bool DownLoadLevelFileInApp = false;
    int DownloadLevelsMinLevel = 999999;
    bool IsReview = false;
    bool EnableInAppRate = true;

    // Klondike
    int KlondikeStartLevel = 23;
    int KlondikeFreePlayTimes = 8;  // a day

    int DailyPuzzleStartLevel = 99999;

    // Timed events, in minutes
    int UnlockCollectClover = 99999;
    int TicketDiscountValidMinutes = 15;
    int KeepWinMinutes = 1440;
    int CollectCloverMinutes = 5760;

    // Ads. Ids are separated by commas.
    int InterstitialAdStartLevel = 14;  // on the first launch
    int InterstitialInterval = 20;
    bool EnableBannerAd = false;
    int ShowBannerAdLevel = 0;
    int MaxShowRewardedAdTimes = 50;  // a day
    int BestWatchAdTimesMax = 15;     // a day, for extras
    int ShowRewardedAdInterval = 0;   // seconds
    int WatchAdMaxTimesPerLevel = 1;
    std::string AdmobBannerUnitIds;
    std::string AdmobInterstitialUnitIds;
    std::string AdmobRewardedUnitIds = ShippedSetting("admob_rewarded_unit_ids");
    std::string AdmobRewardedInterstitialUnitIds;
    std::string IronSourceAppKey;

    // Offers
    int PackageStartLevel = 99999;
    int PackageCoinThreshold = 300000;
    double GiftPackageValidTime = 2;  // hours
    int GiftPackageInterval = 24;     // hours
    bool ShowAllPackageOnStore = false;
    int PiggyBankStartLevel = 99999;
    int PiggyBankLevelInterval = 50;
    int PiggyBankMaxCoins = 72000;
    int MonthlyPassStartLevel = 99999;
    int MonthlyPassPointsPerWin = 0;

    // Leaderboards and the mailbox
    int LeaderboardStartLevel = 99999;
    bool EnableLocalLeaderboardReward = false;
    DateTime DisplayLeaderboardDate{2022, 3, 1};  // universal
    int GroupLeaderboardStartLevel = 99999;
    int GroupLeaderboardTotalUsers = 30;
    int GroupLeaderboardRenewInterval = 30;  // minutes
    int GroupLeaderboardInterval = 2;        // levels
    bool GroupStars = false;                 // levels won bring stars for the round
    bool EnableSystemMessage = false;
    bool EnableLocalSystemReward = false;

    // Quests and the lottery
    int QuestStartLevel = 27;
    int DailyQustStartLevel = 27;
    int DailyQuestRenewInterval = 24;  // hours
    bool EnableLottery = false;
    int MaxLotteryTimesPerDay = 5;
    int LotteryIntervalSeconds = 60;

    // Services outside; without an address they are off. Addresses are never stored: a local service has
    // another one at the next start.
    bool FBReportEvent = false;
    bool IsEnableBigQuery = true;
    std::string GoogleServiceAccount = ShippedSetting("google_service_account");
    std::string GoogleApiKey = ShippedSetting("google_api_key");
    std::string GoogleBigQueryUrl = ShippedSetting("google_big_query_url");
    std::string GoogleCloudApiUrl = ShippedSetting("google_cloud_api_url");
    std::string FirebaseUrl = ShippedSetting("firebase_url");
    std::string FireBaseServiceAccount = ShippedSetting("firebase_service_account");
    std::string FirebaseStoreBucket = ShippedSetting("firebase_store_bucket");
    std::string FireBaseScope = ShippedSetting("firebase_scope");
    std::string PrivacyPolicyUri = ShippedSetting("privacy_policy_uri");
    std::string FeedBackEmail = ShippedSetting("feedback_email");
    std::string NetTimeUrl = ShippedSetting("net_time_url");  // several, separated by commas

    RECORD(EnableLocalSystemReward, DownLoadLevelFileInApp, IsReview, EnableInAppRate, UnlockCollectClover,
           KlondikeStartLevel, TicketDiscountValidMinutes, KeepWinMinutes, CollectCloverMinutes,
           KlondikeFreePlayTimes, DailyPuzzleStartLevel, FBReportEvent, IsEnableBigQuery,
           GoogleServiceAccount, GoogleApiKey, GoogleBigQueryUrl, FireBaseServiceAccount, FireBaseScope,
           PrivacyPolicyUri, FeedBackEmail, InterstitialAdStartLevel, InterstitialInterval, EnableBannerAd,
           MaxShowRewardedAdTimes, BestWatchAdTimesMax, ShowBannerAdLevel, ShowRewardedAdInterval,
           WatchAdMaxTimesPerLevel, AdmobBannerUnitIds, AdmobInterstitialUnitIds, AdmobRewardedUnitIds,
           AdmobRewardedInterstitialUnitIds, IronSourceAppKey, PackageStartLevel, PackageCoinThreshold,
           GiftPackageValidTime, GiftPackageInterval, ShowAllPackageOnStore, PiggyBankStartLevel,
           PiggyBankMaxCoins, LeaderboardStartLevel, EnableLocalLeaderboardReward, DisplayLeaderboardDate,
           GroupLeaderboardStartLevel, GroupLeaderboardTotalUsers, GroupLeaderboardRenewInterval,
           GroupLeaderboardInterval, QuestStartLevel, DailyQustStartLevel, DailyQuestRenewInterval,
           EnableLottery, MaxLotteryTimesPerDay, LotteryIntervalSeconds, MonthlyPassStartLevel,
           EnableSystemMessage, GroupStars, MonthlyPassPointsPerWin)

    static constexpr int DailyPuzzleCostCoins = 1000;
    static constexpr int FirstLoginCoins = 2000;
    static constexpr int UnlockKeepWin = 99999;
    static constexpr int FreePlayMinutes = 60;
    static constexpr int NewUserGiftMinLevel = 10;
    static constexpr float TicketDiscountRatio = 0.25f;
    static constexpr int MinRenewIntervalInRemoteConfig = 5;  // minutes
    static constexpr int ItemCountPerRequest = 50;
    static constexpr int DefaultHeadImageWidth = 200;
    static constexpr int DefaultHeadImageHeight = 200;
    static constexpr int WatchAdRewardCoins = 1000;
    static constexpr int WatchAdInStoreRewardCoins = 2600;
    static constexpr int NoAdsMinutes = 10;
    static constexpr int PiggyBankCoinPerLevel = 2000;
    static constexpr float RepeatPlayAudioInterval = 0.05f;  // seconds
    static constexpr auto PackageName = "com.brenk.game.orvelle";
    static constexpr auto AppId = "com.brenk.game.orvelle";
    static constexpr auto AppName = "Orvelle";
    static constexpr auto LevelDataFolderInFirebaseStorage = "LevelData";
    static constexpr auto GiftPackageImageInFirebaseStorage = "GiftPackageImages";
    static constexpr auto FacebookImageInFirebaseStorage = "HeadImages";
    static constexpr auto ColorNumber = "<color=#FFB02B>{0}</color>";

    const DateTime DailyPuzzleLevelBeginDate{2022, 1, 1};
    const std::string FlurryApiKey = ShippedSetting("analytics_sdk_key");
    const std::string AppsFlyerKey = ShippedSetting("attribution_sdk_key");
    const std::string IapKey = ShippedSetting("iap_key");

    std::vector<SoundInfo> SoundList;
    // Lists every sound, once, before the sound manager starts.
    void Initial();
};

}  // namespace Game
