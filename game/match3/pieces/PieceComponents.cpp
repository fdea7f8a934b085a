/*
 * Hands the concrete piece classes to the engine's component types. Tile, Swappable and Powerup,
 * on which many of them build, are in neither list.
 */
#include "engine/scene/Templates.h"
#include "game/match3/Match3Components.h"
#include "game/match3/elements/GiftWrap.h"
#include "game/match3/elements/Grass.h"
#include "game/match3/elements/Sand.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/movinggoals/CrystalBall.h"
#include "game/match3/movinggoals/TeddyBear.h"
#include "game/match3/movinggoals/WhackAMole.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Firework.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// A new class of piece that the engine is to know as a component needs its place in one of these
// lists.
void RegisterPieceComponents(Engine::ComponentTypes& types) {
    types.AddAll<Candy, Firework, TNT, ColorOrb, WingedBomb, MovingGoal, SpecialBlock, MultiSpecialBlock,
                 Floor, Element, Grass, Sand, GiftWrap>();
    types.AddAll<TeddyBear, WhackAMole, CrystalBall>();
}

}  // namespace Rivoze::Source::Match3
