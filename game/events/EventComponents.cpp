#include "game/events/EventComponents.h"

#include "engine/scene/Templates.h"
#include "game/events/EventButton.h"
#include "game/events/FirstLook.h"
#include "game/events/MilestoneEventStep.h"
#include "game/events/dropzone/DropZoneMini.h"
#include "game/events/dropzone/DropZonePopup.h"
#include "game/events/dropzone/SafeStreak.h"
#include "game/events/gifts/AppUpdate.h"
#include "game/events/gifts/WelcomeBack.h"
#include "game/events/gifts/WelcomeBackPopup.h"
#include "game/events/hunt/TreasureHuntPopup.h"
#include "game/events/popcorn/PopcornPartyPopup.h"

namespace Game {

void RegisterEventComponents(Engine::ComponentTypes& types) {
    types.AddAll<EventButton, EventButtons, FirstLook, MilestoneEventStep>();
    types.AddAll<DropZoneCrate, DropZoneMini, DropZonePopup, SafeStreak>();
    types.AddAll<AppUpdateButton, AppUpdatePopup, GiftPopup, UpdateAward, WelcomeBack, WelcomeBackPopup>();
    types.AddAll<PopcornPartyPopup, PopcornPrize>();
    types.AddAll<SeaRoute, TreasureBoat, TreasureHuntPopup, TreasureIsland>();
}

}  // namespace Game
