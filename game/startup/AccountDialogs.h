#pragma once

#include "engine/async/Task.h"

namespace Game {

// What a player does with their account, and all that they are told and asked about it. An account is linked
// with the one that the player has elsewhere, so that a lost park is found again.

bool IsSignedIn();
// Ends when it is known what came of it. There may be more to ask the player then. The server counts how
// often somebody was rewarded for it.
Engine::Task<> SignIn(bool isRewarded = false);
void AskToSignOut();
void AskToDeleteAccount();

}  // namespace Game
