/*
 * Lets the base handle each hit, sends one flyer to the goal when the base reports the last one,
 * and shows the cold air at the final point of health.
 */
#include "game/match3/blockers/Freezer.h"

#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

bool Freezer::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    if (!MultiSpecialBlock::TakeDamage(moveNumber, dmgOrigin, onTileExit)) return false;
    FlyingObject& flyer = board->flyingObjectPools->Take("Freezer");
    const Engine::Vec3 from = Object().Position();
    flyer.Object().SetPosition({from.x, from.y, CollectionFlights::depth});
    board->collection.CollectSpecialBlock(flyer, type, FlightKind::Freezer, y);
    return true;
}

void Freezer::UpdateSprite() {
    MultiSpecialBlock::UpdateSprite();
    // Set on each sprite update, so the air is hidden again at 0 points as well as at 2 or more.
    coldAir->SetActive(HP() == 1);
}

}  // namespace Rivoze::Source::Match3
