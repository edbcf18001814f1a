#pragma once

#include <algorithm>

#include "engine/basics/random.h"
#include "engine/motion/routine.h"
#include "framework/core/event_entity.h"
#include "framework/ui/pages/popup.h"
#include "game/data/services.h"

namespace Game {

NAMED_ENUM(AccountType, Anonymous, Facebook, Goolge)

// The one door through which features reach sounds, events, ads, the store and the world outside.
namespace CommHelper {

// ---- Sounds
void PlayAudio(const std::string& id, int playTime = 1);
// `num` times, `interval` seconds apart; goes on when the caller's view is hidden.
RoutineHandle LoopPlayAudio(const std::string& id, float interval, int num, float delayStart = 0);

// What belongs to the current screen.
void ChangeBackgroundMusic();
// The home music resumes where it was left, all other starts anew.
void ChangeBackgroundMusicById(const std::string& id);
void StopBackgroundMusic();

// The player's switches; they answer how they stand now.
bool SwitchMusic();
bool SwitchSound();

// ---- Events
// `module` is the name of the class that reports; send the event with EventLog.
EventEntity CreateEventEntity(const std::string& module, EventCategory eventCategory,
                              const std::string& eventSubCategory, const std::string& thirdCategory,
                              const std::string& remark, EventPriority eventPriority = EventPriority::Normal);

// ---- Ads and the store
using AfterAd = std::function<void(const std::optional<RewardInfo>&)>;

// Whether a rewarded ad may be offered now. Ask this before you show its button.
bool EnabledShowRewardAd();
// False, with a word to the player, when none is ready. Giving the reward is the caller's part.
bool WatchRewardAd(const std::string& entrance, const std::string& rewardType, int rewardQuantity,
                   AfterAd dealWhenClose);
bool WatchRewardAd(const std::string& entrance, AfterAd dealWhenClose);
void ShowBannerAd();

// When the store cannot open, the callback runs at once, as cancelled.
void OpenStore(bool isClick, PopupClosed closeCallBack = nullptr);
bool IsHuaWeiChannel();

// ---- Outside
// Without content, the body asks for nothing but says what the support must know.
void SendEmail(const std::string& content = "");
void LocalShare();
// Tells the player when it fails, unless he stopped it himself.
void LoginFaceBook(bool isAutoLogin, std::function<void(const std::string& userId)> successCallBack = nullptr,
                   ISocialAccount::Failed failedCalBack = nullptr);
// Saves, reports and ends the program, once.
void QuitApp();
// Address and country of the player, asked in the background; the answer comes on the main thread.
void GetIP(std::function<void(bool success, const std::string& ip, const std::string& countryCode)> answer);

// ---- Small things
// A Sunday counted from the coming one, or from today if it is one: -1 began the running week, except on a
// Sunday.
DateTime GetSunDay(int n);
std::string GetMonthShortName(int month);

// The name of an account's record in the cloud.
std::string Getkey(AccountType accountType, const std::string& id);

template <class List>
void RandomSort(List& list) {
    Dice().Shuffle(list);
}

}  // namespace CommHelper

}  // namespace Game
