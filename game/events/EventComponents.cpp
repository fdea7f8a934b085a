#include "game/events/EventComponents.h"

#include "engine/scene/Templates.h"
#include "game/events/EventButton.h"
#include "game/events/FirstLook.h"
#include "game/events/dropzone/DropZoneMini.h"
#include "game/events/dropzone/DropZonePopup.h"
#include "game/events/dropzone/DropZoneStep.h"

namespace Game {

void RegisterEventComponents(Engine::ComponentTypes& types) {
    types.AddAll<EventButton, EventButtons, FirstLook>();
    types.AddAll<DropZoneCrate, DropZoneMini, DropZonePopup, DropZoneStep>();
}

}  // namespace Game
