#pragma once

#include "game/match3/pieces/ChangesWithMoves.h"
#include "game/match3/pieces/MovingGoal.h"

namespace Rivoze::Source::Match3 {

// A mole that hides and comes out again, by turns. Only while it is out can it be hit; before the last move
// it always is.
class WhackAMole : public MovingGoal, public ChangesWithMoves {
public:
    // Out of its hole. It has one point more while it hides.
    bool IsActive() const { return HP() == 1; }

    void Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) override;
    void WhenMoveEnded(int movesLeft) override;
    void PlayIdleAnim() override;

private:
    Engine::Routine SwapActiveState(bool setVulnerable);

    Engine::RoutineHandle swapping;
};

}  // namespace Rivoze::Source::Match3
