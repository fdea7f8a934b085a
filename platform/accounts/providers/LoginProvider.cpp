/*
 * Asks a player to sign in once, then answers later calls from memory, which the constructor fills
 * from the file.
 */
#include "platform/accounts/providers/LoginProvider.h"

#include "engine/core/Journal.h"

namespace Vuderaz::Platform::Account {

Engine::Task<LoginProvider::Answer> LoginProvider::Login() {
    if (player) co_return *player;
    const Engine::Token waiting = signIns.Take();
    const Answer answer = co_await signIn();
    if (!answer) co_return answer.error();
    player = *answer;
    // A failed write is only logged: the player stays signed in for this run.
    if (const Result<> written = file.Write(*player); !written)
        Engine::LogError("The sign-in will be forgotten: " + Engine::Describe(written.error()));
    co_return answer;
}

void LoginProvider::Logout() {
    file.Delete();
    player.reset();
}

}  // namespace Vuderaz::Platform::Account
