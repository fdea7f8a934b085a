#include "game/match3/pieces/Element.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/match3/pieces/PieceEffects.h"

namespace Rivoze::Source::Match3 {

void Element::Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool, int layer) {
    board = newBoard;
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
        currentHP = 0;
        PlayDestroyedSound();
    } else {
        UpdateSprite();
        PlayDamageSound();
    }
    Engine::Haptics::Current().Play(isDestroyed ? destroyedVibration : damagedVibration);
    return isDestroyed;
}

void Element::ShowExplosionFx() { board->ShowEffect(PieceEffects::Explosion(type), *this); }

void Element::ReturnToPool() {
    SetSortingOrder(GetSpriteSortingOrder());
    Tile::ReturnToPool();
}

void Element::UpdateSprite() {
    if (elementSpriteByHealth.empty()) return Tile::UpdateSprite();
    const auto health = static_cast<std::size_t>(currentHP - 1);
    if (!board || !spriteRenderer || currentHP < 1 || health >= elementSpriteByHealth.size()) return;

    // Left, up, right, down: one quarter turn clockwise from each to the next.
    constexpr std::array<Coord, 4> sides{{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};
    std::array<bool, 4> touches{};
    for (int side = 0; side < 4; ++side) {
        const Element* neighbor = board->grid.GetElement(x + sides[side].x, y + sides[side].y, elementLayer);
        touches[side] = neighbor && neighbor->type == type;
    }
    const auto firstSide = [&](auto&& fits) {
        int side = 0;
        while (side < 3 && !fits(side)) ++side;
        return side;
    };

    std::size_t pattern = std::ranges::count(touches, true);
    int turns = 0;
    if (pattern == 1) turns = firstSide([&](int side) { return touches[side]; });
    if (pattern == 3) turns = firstSide([&](int side) { return !touches[side]; });
    if (pattern == 2) {
        if (touches[0] == touches[2]) {
            pattern = 5;
            turns = touches[0] ? 0 : 1;
        } else {
            turns = firstSide([&](int side) { return !touches[side] && !touches[(side + 1) % 4]; });
        }
    }

    const auto& sprites = elementSpriteByHealth[health].spriteByNumTouching;
    if (pattern < sprites.size()) spriteRenderer->SetSprite(sprites[pattern]);
    spriteRenderer->Object().SetLocalEulerAngles({0, 0, -90.0f * static_cast<float>(turns)});
}

}  // namespace Rivoze::Source::Match3
