#pragma once

#include "game/match3/pieces/MovingGoal.h"

namespace Rivoze::Source::Match3 {

// Nothing hurts it. It wants to get down to the bottom of the board, and is collected there.
class TeddyBear : public MovingGoal {
public:
    // Where nothing is below, or only the ground of the park.
    bool IsLeaving() const override;

    bool TakeDamage(int, Engine::Name, bool) override { return false; }
    void EveryFrame() override;

private:
    Engine::Routine Leave();
};

}  // namespace Rivoze::Source::Match3
