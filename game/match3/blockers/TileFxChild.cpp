/*
 * Shows, rocks and takes off a single part, whose only record of being gone is that its object is
 * switched off.
 */
#include "game/match3/blockers/TileFxChild.h"

#include "engine/animation/Animator.h"
#include "engine/core/EnumNames.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

void TileFxChild::PopOut(GameBoard& board) {
    board.ShowEffect(effect, Object());
    // `HasPopped` reads this flag, so from here on the block no longer finds the part.
    Object().SetActive(false);
}

void TileFxChild::Rock(bool toTheLeft) {
    auto* animator = Get<Engine::Animator>();
    if (animator && Object().IsActive()) animator->Play(toTheLeft ? "RockLeft" : "RockRight");
}

void JellyfishPip::ChangeColor(CandyColor newColor) {
    color = newColor;
    const std::string name(Engine::NameOf(color));
    // The effect and the sprite both end in the colour's enum name, so renaming a colour breaks
    // both.
    effect = "jellyfishDamageParticle" + name;
    Get<Engine::SpriteRenderer>()->SetSprite("pieces/JellyfishPip-" + name);
    if (auto* animator = Get<Engine::Animator>(); animator && Object().IsActive())
        animator->Play("ChangeColor");
}

}  // namespace Rivoze::Source::Match3
