/*
 * Gives each screen and popup a constant, so that a misspelt id fails to compile instead of
 * failing when the page is opened. The constants are plain C strings, passed for instance to
 * PopupManager together with the parameters of the page. Being inline, each has one definition
 * however many files include it. The text is the id itself and differs from the constant's name in
 * several places, so take it from here and do not derive it from the name. Compare ids as strings,
 * since == between two const char* compares addresses.
 */
#pragma once

namespace Game {

// Every screen and popup is known by one of these ids.
namespace PageId {

// The texts of the two main pages lack the ending Page that their constants have.
inline constexpr const char* HomePage = "Home";
inline constexpr const char* GamePage = "Game";
// The constant says Completed, the text Complete.
inline constexpr const char* LevelCompletedPage = "LevelCompletePage";

inline constexpr const char* StartGamePopup = "StartGamePopup";
inline constexpr const char* DailyRewardPopup = "DailyRewardPopup";
inline constexpr const char* GroupLeaderboardPopup = "GroupLeaderboardPopup";
inline constexpr const char* GroupLeaderboardBeginPopup = "GroupLeaderboardBeginPopup";
inline constexpr const char* GroupLeaderboardRewardPopup = "GroupLeaderboardRewardPopup";
// ExtensionMethod::Guide opens or queues this one with GuidParameters, after noting the guide as
// seen. Opened directly, it would leave no such note.
inline constexpr const char* GuidPopup = "GuidPopup";
inline constexpr const char* QuitTipPopup = "QuitTipPopup";
inline constexpr const char* TopMessagePopup = "TopMessagePopup";
inline constexpr const char* DailyPuzzleMainPopup = "DailyPuzzleMainPopup";
// Receives a DailyPuzzleResult. Its Success() compares with >=, so a table with 0 of 0 cleared
// counts as a success.
inline constexpr const char* DailyPuzzleOverPopup = "DailyPuzzleOverPopup";
inline constexpr const char* DailyPuzzleRewardPopup = "DailyPuzzleRewardPopup";
inline constexpr const char* QuestsPopup = "QuestsPopup";
inline constexpr const char* SettingPopup = "SettingPopup";
// Takes a RateRequest, whose InApp is false unless the opener sets it.
inline constexpr const char* RatePopup = "RatePopup";
inline constexpr const char* EditProfilePopup = "EditProfilePopup";
inline constexpr const char* LanguageSettingPopup = "LanguageSettingPopup";
inline constexpr const char* WatchForContinuePopup = "WatchForContinuePopup";
inline constexpr const char* RewardedInterstitialInstruction = "RewardedInterstitialInstruction";
// The text has Quest in it, which the constant leaves out.
inline constexpr const char* CollectStarInstructionPopup = "CollectStarQuestInstructionPopup";
inline constexpr const char* TipMsgPopup = "TipMsgPopup";
inline constexpr const char* PauseInGamePopup = "PauseInGamePopup";
inline constexpr const char* BuyBoosterToolPopup = "BuyBoosterToolPopup";
// The l before Popup stands in both the constant and the text; changing the text alone would
// change the id.
inline constexpr const char* BuyCardSkinlPopup = "BuyCardSkinlPopup";
inline constexpr const char* GetKlondikeToolPopup = "GetKlondikeToolPopup";
inline constexpr const char* QuestionContinueGamePopup = "QuestionContinueGamePopup";
inline constexpr const char* ConsentPopup = "ConsentPopup";
// Takes a LotteryRequest. AfterDraw is empty by default, so it has to be tested before it is
// called.
inline constexpr const char* LotteryPopup = "LotteryPopup";
inline constexpr const char* SynchronizePopup = "SynchronizePopup";
inline constexpr const char* PlayHelpPopup = "PlayHelpPopup";
inline constexpr const char* StorePopup = "StorePopup";
inline constexpr const char* SystemMessagePopup = "SystemMessagePopup";
inline constexpr const char* RewardCollectAnimPopup = "RewardCollectAnimPopup";
inline constexpr const char* RewardBoxCollectAnimPopup = "RewardBoxCollectAnimPopup";
inline constexpr const char* CollectRewardPopup = "CollectRewardPopup";
inline constexpr const char* FreeCoinByWatchAdPopup = "FreeCoinByWatchAdPopup";
inline constexpr const char* FreeRewardByWatchAdPopup = "FreeRewardByWatchAdPopup";
inline constexpr const char* KlondikeHelpPopup = "KlondikeHelpPopup";
inline constexpr const char* KlondikeQuitPopup = "KlondikeQuitPopup";
inline constexpr const char* WatchAdForDiscountPopup = "WatchAdForDiscountPopup";
// Takes a KeepWinQuestion, which has no fields: its type alone says what is asked.
inline constexpr const char* KeepWinPopup = "KeepWinPopup";
inline constexpr const char* CollectCloverPopup = "CollectCloverPopup";
inline constexpr const char* CollectCloverRewardDetailPopup = "CollectCloverRewardDetailPopup";
inline constexpr const char* WatchAdForGameToolPopup = "WatchAdForGameToolPopup";
inline constexpr const char* KlondikeStartGamePopup = "KlondikeStartGamePopup";
inline constexpr const char* LevelEditorPopup = "LevelEditorPopup";
inline constexpr const char* StoryBookPopup = "StoryBookPopup";
inline constexpr const char* DialoguePopup = "DialoguePopup";
inline constexpr const char* AssetPopup = "AssetPopup";
inline constexpr const char* ShortOfGemPopup = "ShortOfGemPopup";
inline constexpr const char* BoostInstructionPopup = "BoostInstructionPopup";
inline constexpr const char* AssetIncomePopup = "AssetIncomePopup";
inline constexpr const char* AssetCollectRewardPopup = "AssetCollectRewardPopup";
inline constexpr const char* AssetProgressRewardPopup = "AssetProgressRewardPopup";
inline constexpr const char* BoostersHelpPopup = "BoostersHelpPopup";
inline constexpr const char* StoryMainPopup = "StoryMainPopup";
inline constexpr const char* AssetTaskPopup = "AssetTaskPopup";
inline constexpr const char* ShortOfStarPopup = "ShortOfStarPopup";
// The constant ends in Popup, the text in Page.
inline constexpr const char* LevelMapPopup = "LevelMapPage";
inline constexpr const char* ThemePopup = "ThemePopup";
inline constexpr const char* SharePopup = "SharePopup";
inline constexpr const char* QuestsFinishMessagePopup = "QuestsFinishMessagePopup";
inline constexpr const char* LeaderboardPopup = "LeaderboardPopup";
// Here the two differ twice: Tips against Tooltip, and Page against Popup.
inline constexpr const char* LoginTipsPage = "LoginTooltipPopup";

}  // namespace PageId

}  // namespace Game
