#include "game/startup/GameComponents.h"

#include "game/account/AccountComponents.h"
#include "game/attack/AttackComponents.h"
#include "game/cheats/CheatComponents.h"
#include "game/editor/EditorComponents.h"
#include "game/events/EventComponents.h"
#include "game/events/arcade/ArcadeComponents.h"
#include "game/friends/FriendsComponents.h"
#include "game/level/LevelComponents.h"
#include "game/match3/Match3Components.h"
#include "game/offers/OfferComponents.h"
#include "game/park/ParkComponents.h"
#include "game/raid/RaidComponents.h"
#include "game/scenes/SceneComponents.h"
#include "game/settings/SettingsComponents.h"
#include "game/sound/SoundComponents.h"
#include "game/startup/StartupComponents.h"
#include "game/store/StoreComponents.h"
#include "game/support/SupportComponents.h"
#include "game/ui/UiComponents.h"
#include "localization/LocalizationComponents.h"
#include "metrics/development/VellocDevelopmentTools.h"

namespace Game {

using namespace Rivoze::Source::Match3;
using Vuderaz::Localization::RegisterLocalizationComponents;

void RegisterGameComponents(Engine::ComponentTypes& types) {
    RegisterBoardComponents(types);
    RegisterPieceComponents(types);
    RegisterBlockerComponents(types);
    RegisterLevelComponents(types);
    RegisterPopupComponents(types);
    RegisterEditorComponents(types);
    RegisterParkComponents(types);
    RegisterBinComponents(types);
    RegisterBuildingComponents(types);
    RegisterNewsComponents(types);
    RegisterOfferComponents(types);
    RegisterAttackComponents(types);
    RegisterRaidComponents(types);
    RegisterArcadeComponents(types);
    RegisterEventComponents(types);
    RegisterFriendsComponents(types);
    RegisterSceneComponents(types);
    RegisterSoundComponents(types);
    RegisterAccountComponents(types);
    RegisterSettingsComponents(types);
    RegisterStartupComponents(types);
    RegisterStoreComponents(types);
    Rivoze::Support::RegisterSupportComponents(types);
    RegisterCheatComponents(types);
    RegisterUiComponents(types);
    Vuderaz::Graphics::RegisterMetricsComponents(types);
    RegisterLocalizationComponents(types);
}

}  // namespace Game
