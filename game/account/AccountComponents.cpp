/*
 * Adds the five component types of this part to the given registry, in one call that takes them as
 * template arguments.
 */
#include "game/account/AccountComponents.h"

#include "engine/scene/Templates.h"
#include "game/account/SignInOffer.h"
#include "game/account/SignInRow.h"
#include "game/account/SocialLogin.h"
#include "game/platform/DummyProviderLoginPopup.h"
#include "game/scenes/BaseScene.h"

namespace Game {

void RegisterAccountComponents(Engine::ComponentTypes& types) {
    types.AddAll<DummyProviderLoginPopup, SignInOffer, SignInRow, SocialLoginPopup, SocialLoginStep>();
}

}  // namespace Game
