#pragma once

namespace Game::CommHelper {

// Takes name and picture over from the player's social account; the picture is shared with other players.
void GetMyFacebookInfo();

// The account, its sandbox, and what follows from a login.
void StartSocialAccount();
// Whoever was signed in when the game was closed still is. After 20 days the network is asked again.
void RestoreLogin();

}  // namespace Game::CommHelper
