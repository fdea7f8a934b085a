/*
 * Enters the blocker components, and the helper components that belong to them, into the registry
 * that the caller hands over.
 */
#include "engine/scene/Templates.h"
#include "game/match3/Match3Components.h"
#include "game/match3/blockers/ColorCrate.h"
#include "game/match3/blockers/ConfettiMachine.h"
#include "game/match3/blockers/DuckTarget.h"
#include "game/match3/blockers/FireworkBox.h"
#include "game/match3/blockers/Freezer.h"
#include "game/match3/blockers/GoalDispenser.h"
#include "game/match3/blockers/IceCreamDisplay.h"
#include "game/match3/blockers/Jellyfish.h"
#include "game/match3/blockers/PlushieMachine.h"
#include "game/match3/blockers/PopcornBucket.h"
#include "game/match3/blockers/ReleasingBlock.h"
#include "game/match3/blockers/SandCastle.h"
#include "game/match3/blockers/SyncPlushAnim.h"
#include "game/match3/blockers/TileFxChild.h"
#include "game/match3/level/SpecialBlockType.h"

namespace Rivoze::Source::Match3 {

void RegisterBlockerComponents(Engine::ComponentTypes& types) {
    // The types are template arguments, so their definitions have to be included above. A new
    // component needs its header there and its name in one of these lists; MultiPartBlock has no
    // include of its own because FireworkBox.h brings it.
    types.AddAll<ColorCrate, GoalDispenser, DuckTarget, MultiPartBlock, IceCreamDisplay, Jellyfish,
                 PlushieMachine, FireworkBox, ConfettiMachine, TileFxChild, JellyfishPip, SyncPlushAnim>();
    types.AddAll<SandCastle, ReleasingBlock, Freezer, PopcornBucket>();
}

}  // namespace Rivoze::Source::Match3
