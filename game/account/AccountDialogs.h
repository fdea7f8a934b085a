#pragma once

#include "engine/async/Task.h"
#include "platform/accounts/providers/ProviderType.h"

namespace Game {

// What a player does with their account, and all that they are told and asked about it. An account is linked
// with the one that the player has elsewhere, so that a lost park is found again.

using Vuderaz::Platform::Account::ProviderType;

bool IsSignedIn(ProviderType with = ProviderType::Facebook);
// Ends when it is known what came of it. There may be more to ask the player then. The server counts how
// often somebody was rewarded for it.
Engine::Task<> SignIn(bool isRewarded = false, ProviderType with = ProviderType::Facebook);
void AskToSignOut();
// The last run may have ended before the account was linked.
void FinishSignIn(bool isRewarded);
// The game server won't know of the network's account.
void GiveUpSignIn();
// Whom the player knows in the social network is a friend here, too, if they play.
Engine::Task<> MeetNetworkFriends();
void AskToDeleteAccount();

}  // namespace Game
