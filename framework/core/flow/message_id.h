#pragma once

namespace Pellam {

// The messages that go through the message hub, with the data they carry.
namespace MessageId {

inline constexpr const char* ChangeLanguage = "ChangeLanguage";
inline constexpr const char* AppPauseContinue = "AppPauseContinue";  // [paused flag]
inline constexpr const char* AdjustForAd = "AdjustForAd";
inline constexpr const char* CheckMyInfo = "CheckMyInfo";  // [the player's cloud record FirebaseEntity]
inline constexpr const char* Purchase = "Purchase";        // [the bought product's record ProductEntity]
inline constexpr const char* SynchronizedData = "SynchronizedData";
inline constexpr const char* GetInternetTimeScucess = "GetInternetTimeScucess";
inline constexpr const char* EditProfile = "ChangeHeadImage";
inline constexpr const char* ProductInfoChanged = "ProductInfoChanged";
inline constexpr const char* RemoveAds = "RemoveAds";
inline constexpr const char* StartLevel = "StartLevel";
inline constexpr const char* EndLevel = "EndLevel";  // the player asks for it in a menu
// [number (integer), the bomb card]
inline constexpr const char* EliminateStockCards = "EliminateStockCards";
inline constexpr const char* FreeToolTimesChanged = "FreeToolTimesChanged";  // [tool type (string)]
inline constexpr const char* ChangeCardSkin = "ChangeCardSkin";
inline constexpr const char* AddNoAdsTime = "AddNoAdsTime";
inline constexpr const char* KlondikeLongReverse = "KlondikeLongReverse";
// [reward type, quantity (integer), action to run afterwards]
inline constexpr const char* CloverActivCollectReward = "CloverActivCollectReward";
inline constexpr const char* ActivityOver = "ActivityOver";
// [flag] or [flag, rewards]
inline constexpr const char* CloverActivityShowReward = "CloverActivityShowReward";
inline constexpr const char* MonthlyPassClaimAllReward = "MonthlyPassClaimAllReward";
inline constexpr const char* AssetProgressRewardCollected = "AssetProgressRewardCollected";
inline constexpr const char* CompleteStoryTask = "CompleteStoryTask";  // [a StoryCompleteContext]

}  // namespace MessageId

}  // namespace Pellam
