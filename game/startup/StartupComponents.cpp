#include "game/startup/StartupComponents.h"

#include "engine/scene/Templates.h"
#include "game/scenes/BaseScene.h"
#include "game/startup/CoasterTrain.h"
#include "game/startup/DummyProviderLoginPopup.h"
#include "game/startup/LanguageSelectionPopup.h"
#include "game/startup/TitleScene.h"
#include "game/ui/SoundSettingsPopup.h"

namespace Game {

void RegisterStartupComponents(Engine::ComponentTypes& types) {
    types.AddAll<CoasterTrain, DummyProviderLoginPopup, LanguageSelectionPopup, SoundSettingsPopup,
                 TitleScene>();
}

}  // namespace Game
