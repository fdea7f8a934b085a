#include "game/startup/StartupComponents.h"

#include "engine/scene/Templates.h"
#include "game/scenes/BaseScene.h"
#include "game/startup/CoasterTrain.h"
#include "game/startup/DummyProviderLoginPopup.h"
#include "game/startup/LanguageSelectionPopup.h"
#include "game/startup/LoadingView.h"
#include "game/startup/ParkSettingsPopup.h"
#include "game/startup/ServerDialogs.h"
#include "game/startup/SignInOffer.h"
#include "game/startup/SignInRow.h"
#include "game/startup/SocialLogin.h"
#include "game/startup/TitleScene.h"

namespace Game {

void RegisterStartupComponents(Engine::ComponentTypes& types) {
    types.AddAll<CoasterTrain, DummyProviderLoginPopup, LanguageSelectionPopup, LoadingView,
                 ParkSettingsPopup, ServerDialogs, SignInOffer, SignInRow, TitleScene>();
    types.AddAll<SocialLoginPopup, SocialLoginStep>();
}

}  // namespace Game
