/*
 * Keeps ducks that were shot on the board until none of their group stands. TakeDamage counts each
 * duck as it goes down and lets the remaining ones shake; the last one starts ClearGroup, which
 * removes them all together and then lets the board fall. UpdateSprite draws the shared backdrop
 * from the neighbouring cells of the same type and group number.
 */
#include "game/match3/blockers/DuckTarget.h"

#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/pieces/JoinedShape.h"

namespace Rivoze::Source::Match3 {

std::vector<DuckTarget*> DuckTarget::Group() const {
    std::vector<DuckTarget*> group;
    // The cast needs every block of this type to be a DuckTarget.
    for (SpecialBlock* block : board->pieces.GetSpecialBlocksByGroup(type, groupNumber))
        group.push_back(static_cast<DuckTarget*>(block));
    return group;
}

// --- Hits

bool DuckTarget::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    // False from the base class ends it here, with nothing counted. This method itself returns
    // false even for a duck that is down, as ClearGroup does the removing.
    if (!SpecialBlock::TakeDamage(moveNumber, dmgOrigin, onTileExit)) return false;
    board->gameState.AddSpecialBlock(type);
    board->ShowEffect("duckTargetParticle", *this);
    bool anyStands = false;
    for (DuckTarget* duck : Group()) {
        if (duck->HP() <= 0) continue;
        anyStands = true;
        if (!duck->DamageLocked()) duck->PlayShakeAnim();
    }
    if (!anyStands) Start(ClearGroup());
    return false;
}

Engine::Routine DuckTarget::Shake() {
    // Not all in step.
    co_await Engine::Seconds(Engine::Randoms::Current().decoration.Float(0, 0.1f));
    // The duck may have been shot during the delay.
    if (HP() > 0) PlayAnimation("Shake");
}

Engine::Routine DuckTarget::ClearGroup() {
    GameBoard& itsBoard = *board;
    Engine::Token atWork = itsBoard.motions.Begin(Motion::BlockWorks);
    co_await Engine::Seconds(0.25);
    // A list of its own, fetched after the wait, so removing ducks doesn't disturb the loop.
    auto group = Group();
    std::ranges::sort(group, {}, &Tile::Index);
    std::vector<Coord> cells;
    for (DuckTarget* duck : group) {
        cells.push_back(duck->GetCoord());
        duck->SpecialBlock::ShowExplosionFx();
        itsBoard.damage.RemoveTile(*duck, {.onDestroyAllowed = true});
    }
    // Gravity hears of all the cells at once, when the last duck has left its own.
    itsBoard.gravity.OnTilesExit(cells);
    atWork = nullptr;
    itsBoard.rest.AskForEnd();
}

// --- The backdrop

bool DuckTarget::IsOfSameGroup(Coord cell) const {
    const SpecialBlock* other = board->grid.GetSpecialBlock(cell.x, cell.y);
    return other && other->type == type && other->groupNumber == groupNumber;
}

void DuckTarget::UpdateSprite() {
    if (!board || !spriteRenderer) return;
    const auto joins = [this](Coord cell) { return IsOfSameGroup(cell); };
    const auto isFree = [this](Coord cell) {
        return board->grid.Contains(cell.x, cell.y) && !board->grid.GetSpecialBlock(cell.x, cell.y);
    };
    const JoinedShape shape = JoinedShape::At(GetCoord(), joins);
    // A pattern without an entry in the list leaves the sprite as it was.
    if (shape.pattern < spriteByNumTouching.size())
        spriteRenderer->SetSprite(spriteByNumTouching[shape.pattern]);
    spriteRenderer->Object().SetLocalEulerAngles({0, 0, shape.Degrees()});

    const auto corners = JoinedShape::InnerCornersAt(GetCoord(), joins, isFree);
    // JoinedShape's corners have to come in the order of `innerCorners`.
    for (std::size_t i = 0; i < innerCorners.size(); ++i) innerCorners[i]->SetActive(corners[i]);
}

}  // namespace Rivoze::Source::Match3
