#pragma once

#include "engine/scene/Part.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// A duck of a shooting gallery. Those of one group share a backdrop, and leave the board together when the
// last of them is down.
class DuckTarget : public SpecialBlock {
public:
    static auto Fields() {
        return SpecialBlock::Fields() +
               Engine::Members<&DuckTarget::spriteByNumTouching, &DuckTarget::innerCorners>();
    }

    // Down means counted; it stays where it is until its group goes.
    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void ShowExplosionFx() override {}
    void PlayShakeAnim() { Start(Shake()); }
    // Its piece of the backdrop.
    void UpdateSprite() override;

private:
    std::vector<DuckTarget*> Group() const;
    bool IsOfSameGroup(Coord cell) const;
    Engine::Routine Shake();
    Engine::Routine ClearGroup();

    // By the pattern of its neighbours.
    std::vector<Engine::Name> spriteByNumTouching;
    // Up left, up right, down left, down right.
    std::vector<Engine::Part<Engine::SceneObject>> innerCorners;
};

}  // namespace Rivoze::Source::Match3
