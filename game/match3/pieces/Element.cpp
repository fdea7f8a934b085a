/*
 * Handles layers over or under a cell's piece: their health, drawing order and joined picture.
 * Init sets board, layer and health; UpdateSprite later looks at neighbours in the same layer to
 * choose sprite, turn and inner corners.
 */
#include "game/match3/pieces/Element.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pieces/JoinedShape.h"
#include "game/match3/pieces/LayerConstants.h"

namespace Rivoze::Source::Match3 {

void Element::Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool, int layer) {
    board = newBoard;
    // Must precede the sorting order, which is worked out from it.
    elementLayer = layer;
    if (newFxPool) fxPool = newFxPool;
    SetSortingOrder(GetSpriteSortingOrder());
    ClearLocks();
    InitHealthData(numHp);
}

int Element::GetSpriteSortingOrder() const {
    return IsAboveTile() ? LayerConstants::BoardElementOnTop : LayerConstants::BoardElementUnder;
}

bool Element::TakeDamage(int, Engine::Name, bool) {
    const bool isDestroyed = --currentHP <= 0;
    if (isDestroyed) {
        // Health stops at zero, however often it is hit.
        currentHP = 0;
        PlayDestroyedSound();
    } else {
        UpdateSprite();
        PlayDamageSound();
    }
    Engine::Haptics::Current().Play(isDestroyed ? destroyedVibration : damagedVibration);
    return isDestroyed;
}

void Element::ReturnToPool() {
    SetSortingOrder(GetSpriteSortingOrder());
    Tile::ReturnToPool();
}

void Element::UpdateSprite() {
    if (elementSpriteByHealth.empty()) return Tile::UpdateSprite();
    const auto health = static_cast<std::size_t>(currentHP - 1);
    // Health 3 uses entry 2. At health 0 the index wraps to a huge number, so these checks must
    // come before its use.
    if (!board || !spriteRenderer || currentHP < 1 || health >= elementSpriteByHealth.size()) return;

    const auto joins = [this](Coord cell) {
        const Element* neighbor = board->grid.GetElement(cell.x, cell.y, elementLayer);
        return neighbor && neighbor->type == type;
    };
    const auto isFree = [this](Coord cell) {
        // A cell off the board is not free, nor is one with an element of another kind.
        return board->grid.Contains(cell.x, cell.y) && !board->grid.GetElement(cell.x, cell.y, elementLayer);
    };
    const JoinedShape shape = JoinedShape::At(GetCoord(), joins);
    const auto& sprites = elementSpriteByHealth[health].spriteByNumTouching;
    // A pattern without a sprite keeps the former picture, though the turn below still applies.
    if (shape.pattern < sprites.size()) spriteRenderer->SetSprite(sprites[shape.pattern]);
    spriteRenderer->Object().SetLocalEulerAngles({0, 0, shape.Degrees()});

    const auto corners = JoinedShape::InnerCornersAt(GetCoord(), joins, isFree);
    for (std::size_t i = 0; i < innerCorners.size(); ++i) {
        innerCorners[i]->Object().SetActive(corners[i]);
        if (health < innerCornerByHealth.size()) innerCorners[i]->SetSprite(innerCornerByHealth[health]);
    }
}

}  // namespace Rivoze::Source::Match3
