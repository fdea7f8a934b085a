#include "game/startup/SignInRow.h"

#include "game/server/GameInitializer.h"
#include "game/startup/AccountDialogs.h"
#include "game/startup/GamePlatform.h"

namespace Game {

void SignInRow::SignIn() { Game::SignIn(); }

void SignInRow::WhenEnabled() {
    const bool hasAccount = GamePlatform::Exists() && GameInitializer::Instance().HaveMet();
    if (!hasAccount || IsSignedIn()) Object().SetActive(false);
}

}  // namespace Game
