#include "game/settings/SettingsComponents.h"

#include "engine/scene/Templates.h"
#include "game/scenes/BaseScene.h"
#include "game/settings/LanguageSelectionPopup.h"
#include "game/settings/ParkSettingsPopup.h"

namespace Game {

void RegisterSettingsComponents(Engine::ComponentTypes& types) {
    types.AddAll<LanguageSelectionPopup, ParkSettingsPopup>();
}

}  // namespace Game
