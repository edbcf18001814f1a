#pragma once

#include "game/common.h"
#include "game/data/services/accounts.h"

namespace Game {

NAMED_ENUM(AccountType, Anonymous, Facebook, Goolge)

// What leads out of the game.
namespace CommHelper {

// To whoever the settings name, else to whom the player chooses. Without content, the body asks for nothing
// but says what the support must know.
void SendEmail(const std::string& content = "");
// The game's own page in the store; empty when it has none.
std::string StorePage();
void LocalShare();
// Asks for a rating; where that is impossible, the game's page in the store opens, if it has one.
void GotoAppMarket(bool inApp, const std::function<void()>& afterAction);
// Tells the player when it fails, unless he stopped it himself.
void LoginFaceBook(bool isAutoLogin, std::function<void(const std::string& userId)> successCallBack = nullptr,
                   ISocialAccount::Failed failedCalBack = nullptr);
// Saves, reports and ends the program, once.
void QuitApp();
// Address and country of the player, asked in the background; the answer comes on the main thread.
void GetIP(std::function<void(bool success, const std::string& ip, const std::string& countryCode)> answer);

// The name of an account's record in the cloud.
std::string Getkey(AccountType accountType, const std::string& id);

}  // namespace CommHelper

}  // namespace Game
