#pragma once

#include "game/match3/pieces/ChangesWithMoves.h"
#include "game/match3/pieces/MovingGoal.h"

namespace Rivoze::Source::Match3 {

// A hit opens its cage, and the next one collects it. Left alone for a whole move it closes again.
class CrystalBall : public MovingGoal, public ChangesWithMoves {
public:
    // Open. It has one point more while it is closed.
    bool IsActive() const { return HP() == 1; }

    void Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) override;
    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void WhenMoveEnded(int movesLeft) override;
    void PlayIdleAnim() override;

private:
    void SwapActiveState(bool open);
};

}  // namespace Rivoze::Source::Match3
