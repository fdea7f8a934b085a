/*
 * Treats child parts as health: their number sets the points, and each hit takes off one of them.
 * `TakeDamage` asks `PartHitBy` which part goes, lets the base deal with the hit, then passes the
 * part to `WhenPartIsOff` for the goal and pops it. Subclasses can override both to change the
 * choice or the counting.
 */
#include "game/match3/blockers/MultiPartBlock.h"

#include "game/match3/blockers/TileFxChild.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

void MultiPartBlock::WhenCreated() { parts = Object().GetAllInChildren<TileFxChild>(true); }

void MultiPartBlock::Init(GameBoard* newBoard, int, ParticlePools* newFxPool) {
    MultiSpecialBlock::Init(newBoard, static_cast<int>(parts.size()), newFxPool);
    for (TileFxChild* part : parts) part->Init();
}

TileFxChild* MultiPartBlock::FirstPart(CandyColor color) const {
    const auto first = std::ranges::find_if(parts, [&](const TileFxChild* part) {
        return !part->HasPopped() && (color == CandyColor::RandomCandy || part->color == color);
    });
    return first == parts.end() ? nullptr : *first;
}

// If the next part has no colour, the base alone decides. Otherwise some standing part must have
// the match's colour: with red and blue left, a green match does no damage.
bool MultiPartBlock::CanNearbyMatchDamage(CandyColor matchColor) const {
    const TileFxChild* next = FirstPart();
    const bool isColored = next && next->color != CandyColor::RandomCandy;
    return MultiSpecialBlock::CanNearbyMatchDamage(matchColor) && (!isColored || FirstPart(matchColor));
}

TileFxChild* MultiPartBlock::PartHitBy(Engine::Name) const { return FirstPart(); }

bool MultiPartBlock::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    // Chosen first, so that a hit with no part left returns before the base takes any health.
    TileFxChild* part = PartHitBy(dmgOrigin);
    if (!part) return false;
    const bool wasLast = MultiSpecialBlock::TakeDamage(moveNumber, dmgOrigin, onTileExit);
    // Comes before `PopOut`, which hides the part, as the flyer takes its sprite and position from
    // it.
    WhenPartIsOff(moveNumber, *part);
    part->PopOut(*board);
    return wasLast;
}

void MultiPartBlock::WhenPartIsOff(int, TileFxChild& part) {
    if (!flight) return board->gameState.AddSpecialBlock(type);
    FlyingObject& flyer = board->flyingObjectPools->Take("Part");
    flyer.SetSkeletonSkin(part.Get<Engine::SpriteRenderer>()->sprite);
    flyer.Object().SetPosition(part.Object().Position());
    board->collection.CollectSpecialBlock(flyer, type, *flight, y);
}

void MultiPartBlock::PlayPressedAnim() {
    MultiSpecialBlock::PlayPressedAnim();
    RockParts();
}

void MultiPartBlock::PlayDamagedAnim() {
    MultiSpecialBlock::PlayDamagedAnim();
    RockParts();
}

void MultiPartBlock::RockParts() {
    bool toTheLeft = false;
    // The flag flips before each use, so the parts go left, right, left. Popped ones use up a
    // turn, though `Rock` skips them.
    for (TileFxChild* part : parts) part->Rock(toTheLeft = !toTheLeft);
}

void MultiPartBlock::ShowExplosionFx() {
    if (HP() <= 0) MultiSpecialBlock::ShowExplosionFx();
}

}  // namespace Rivoze::Source::Match3
