/*
 * Makes the components of the board, of what flies over it and of its pools known to the type
 * registry that the caller passes in.
 */
#include "engine/scene/Templates.h"
#include "game/match3/Match3Components.h"
#include "game/match3/board/BoardCamera.h"
#include "game/match3/board/BoardHost.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/HintTile.h"
#include "game/match3/flights/CollectMotion.h"
#include "game/match3/flights/FlyingFirework.h"
#include "game/match3/flights/FlyingGumball.h"
#include "game/match3/flights/SpawningMovingGoal.h"
#include "game/match3/flights/TargetedArcMotion.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pools/Pools.h"

namespace Rivoze::Source::Match3 {

void RegisterBoardComponents(Engine::ComponentTypes& types) {
    // The types are template arguments, so a class added to a list needs its header included
    // above.
    types.AddAll<GameBoard, BoardCamera, BoardHost, HintTile>();
    types.AddAll<FlyingObject, ArcMotion, FlyingWingedBomb, FlyingTargetedFirework, FlyingFirework,
                 SpawningMovingGoal, FlyingGumball, CollectMotion>();
    types.AddAll<PooledGameObject, PooledParticle, AutoKillPooled>();
}

}  // namespace Rivoze::Source::Match3
