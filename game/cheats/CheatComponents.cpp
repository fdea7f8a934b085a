#include "game/cheats/CheatComponents.h"

#include "game/cheats/CheatsHandle.h"
#include "game/cheats/CheatsMenu.h"
#include "game/cheats/RouteSearch.h"
#include "game/cheats/ServerDebugInitializer.h"

namespace Game {

void RegisterCheatComponents(Engine::ComponentTypes& types) {
    types.AddAll<CheatRow, CheatsHandle, CheatsMenu, RouteSearch, ServerDebugInitializer>();
}

}  // namespace Game
