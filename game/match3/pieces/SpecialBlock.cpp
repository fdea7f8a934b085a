/*
 * Gives obstacles their default reactions to hits, their health and sounds, and the joint ending
 * of a whole kind. It also holds what MultiTile needs to cover several cells.
 */
#include "game/match3/pieces/SpecialBlock.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/GameBoard.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

SpecialBlock::SpecialBlock() : Tile(itsFamily) {
    canNearbyMatchDamage = canPowerupDamage = true;
    damagedAnimationName = "Damaged";
    completedAnimationName = "Completed";
    damagedVibration = Engine::Haptic::LightImpact;
    destroyedVibration = Engine::Haptic::MediumImpact;
}

// A fixed health above 0 wins over what the level says.
void SpecialBlock::InitHealthData(int hp) { Tile::InitHealthData(fixedHealth > 0 ? fixedHealth : hp); }

void SpecialBlock::SetSpecialBlocksComplete() {
    // Handles, not bare pointers, go into the delayed call, since a block may be gone half a
    // second later. The damage lock is set at once, before the wait.
    std::vector<Engine::Handle<SpecialBlock>> blocks;
    for (SpecialBlock* block : board->pieces.GetSpecialBlocks(type)) {
        block->SetDamageLock(Locks::completed, true);
        blocks.push_back(block);
    }
    // When the last of what they gave is well on its way.
    board->After(0.5f, [blocks] {
        for (const auto& block : blocks) {
            if (block) block->PlayCompletedAnim();
        }
    });
}

void SpecialBlock::PlayDamageSound() {
    if (damageSoundByHealth.empty()) return Tile::PlayDamageSound();
    const int last = static_cast<int>(damageSoundByHealth.size());
    // With three sounds, health 5 plays the third and health 0 the first.
    Game::PlaySFX(damageSoundByHealth[std::clamp(HP(), 1, last) - 1].Text());
}

void MultiTile::TakeShape(const MultiCell& record) {
    rootIndex = record.rootIndex;
    sizeX = record.sizeX, sizeY = record.sizeY;
    coords = record.coords;
}

Engine::Vec3 MultiTile::CenterPoint(const BoardGrid& grid) const {
    Engine::Vec3 sum;
    for (const auto [x, y] : coords) sum = sum + grid.GetTilePosition(x, y);
    // Without cells the share is 0, which avoids a division by zero and gives the origin.
    const float share = coords.empty() ? 0 : 1.0f / static_cast<float>(coords.size());
    return {sum.x * share, sum.y * share, 0};
}

}  // namespace Rivoze::Source::Match3
