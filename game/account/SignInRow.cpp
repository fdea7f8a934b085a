#include "game/account/SignInRow.h"

#include "game/account/AccountDialogs.h"
#include "game/platform/GamePlatform.h"
#include "game/server/GameInitializer.h"

namespace Game {

void SignInRow::SignIn() { Game::SignIn(); }

void SignInRow::WhenEnabled() {
    const bool hasAccount = GamePlatform::Exists() && GameInitializer::Instance().HaveMet();
    if (!hasAccount || IsSignedIn()) Object().SetActive(false);
}

}  // namespace Game
