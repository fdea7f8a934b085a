#pragma once

#include "engine/scene/Templates.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// A shredder that a strip of paper leads into. Each hit pulls the strip in by one cell and frees the one at
// its far end; without paper the machine goes. Hits come faster than it works, so it has them in mind and
// works the faster the more they are.
class ConfettiMachine : public MultiSpecialBlock {
public:
    static auto Fields() {
        using Self = ConfettiMachine;
        return MultiSpecialBlock::Fields() +
               Engine::Members<&Self::segment, &Self::startSegment, &Self::middleSegment, &Self::finalSegment,
                               &Self::damageShrinkDuration>();
    }

    void TakeShape(const SpecialBlockTileMulti& record) override;
    // It stands in the cell of the shredder; the paper hangs on it.
    Engine::Vec3 CenterPoint(const BoardGrid& grid) const override;

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void ShowExplosionFx() override {}

    void WhenEnabled() override;

private:
    void LayOutStrip();
    Engine::Routine Shred();
    void PullIn(float seconds);
    void FreeTip();

    CardinalDirection direction = CardinalDirection::None;
    Engine::Template<Engine::SpriteRenderer> segment;
    Engine::Name startSegment, middleSegment, finalSegment;
    float damageShrinkDuration = 0.5f;

    // From the shredder on, as many as the longest strip so far.
    std::vector<Engine::SpriteRenderer*> fillSegments;
    int numShredded = 0;
    Engine::RoutineHandle shredding;
};

}  // namespace Rivoze::Source::Match3
