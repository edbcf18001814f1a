#pragma once

#include "framework/core/extension_helper.h"
#include "game/common.h"

// The tunables as the player's last configuration and the cloud's have them.
namespace Game::AppConfig {

// What was accepted last, before anything else starts.
void ReadAppConfig();
// Unreadable and missing values leave a tunable as it is.
void ParseAppConfig(const TextMap& dic);
// Asks the cloud. What it answers holds at once and from then on, if it is meant for this version.
void GetRemoteAppConfig();
// Takes the answer apart: what is for this platform replaces what is for all.
void AcceptRemoteConfig(TextMap dic);

}  // namespace Game::AppConfig
