#include "game/match3/pieces/SpecialBlock.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/PieceEffects.h"

namespace Rivoze::Source::Match3 {

SpecialBlock::SpecialBlock() : Tile(itsFamily) {
    canNearbyMatchDamage = canPowerupDamage = true;
    damagedAnimationName = "Damaged";
    completedAnimationName = "Completed";
    damagedVibration = Engine::Haptic::LightImpact;
    destroyedVibration = Engine::Haptic::MediumImpact;
}

void SpecialBlock::ShowExplosionFx() {
    if (fxPool) board->ShowEffect(EffectOfHit(PieceEffects::Explosion(type)), *this);
}

void MovingGoal::ShowExplosionFx() { board->ShowEffect(EffectOfHit(PieceEffects::Explosion(type)), *this); }

void MultiTile::TakeShape(const MultiCell& record) {
    rootIndex = record.rootIndex;
    sizeX = record.sizeX, sizeY = record.sizeY;
    coords = record.coords;
}

Engine::Vec3 MultiTile::CenterPoint(const BoardGrid& grid) const {
    Engine::Vec3 sum;
    for (const auto [x, y] : coords) sum = sum + grid.GetTilePosition(x, y);
    const float share = coords.empty() ? 0 : 1.0f / static_cast<float>(coords.size());
    return {sum.x * share, sum.y * share, 0};
}

}  // namespace Rivoze::Source::Match3
