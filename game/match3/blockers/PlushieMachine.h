#pragma once

#include "engine/scene/Part.h"
#include "game/match3/blockers/MultiPartBlock.h"
#include "game/match3/pieces/ChangesWithMoves.h"

namespace Rivoze::Source::Match3 {

// Plushies behind a shutter, which opens and closes with the moves. They can be won only while it is up.
class PlushieMachine : public MultiPartBlock, public ChangesWithMoves {
public:
    static auto Fields() { return MultiPartBlock::Fields() + Engine::Members<&PlushieMachine::door>(); }

    // A level's health of 1 lets it begin by opening, any other by closing.
    void Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) override;
    // Closes it if it is open. A swap that was under way begins again.
    void SwapActiveState();
    bool IsOpen() const { return isOpen; }

    void WhenMoveEnded(int) override { SwapActiveState(); }
    void PlayPressedAnim() override;

private:
    Engine::Routine MoveDoor();

    Engine::Part<Engine::Animator> door;
    bool isOpen = false;
    Engine::RoutineHandle swapping;
};

}  // namespace Rivoze::Source::Match3
