/*
 * Moves the shutter in a routine that keeps the block locked against damage until the door has
 * finished opening.
 */
#include "game/match3/blockers/PlushieMachine.h"

namespace Rivoze::Source::Match3 {

namespace {

const Engine::Name closed = "isActive";

}  // namespace

void PlushieMachine::Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) {
    MultiPartBlock::Init(newBoard, numHp, newFxPool);
    // Holds the opposite of what is wanted, because the swap that follows turns it round: 1 gives
    // closed, so the door opens.
    isOpen = numHp != 1;
    SwapActiveState();
}

void PlushieMachine::SwapActiveState() {
    // `isOpen` changes only at the end of a move, so one cut short starts over in the same
    // direction.
    swapping.Stop();
    if (Object().IsActive()) swapping = Start(MoveDoor());
}

Engine::Routine PlushieMachine::MoveDoor() {
    // Nothing reaches in before it is open, nor once it begins to close.
    SetDamageLock(closed, true);
    door->Play(isOpen ? "Close" : "Open");
    co_await Engine::Seconds(0.6333333);
    isOpen = !isOpen;
    SetDamageLock(closed, !isOpen);
    swapping = {};
}

void PlushieMachine::PlayPressedAnim() {
    if (swapping.IsRunning()) return;
    if (isOpen) return MultiPartBlock::PlayPressedAnim();
    door->Play("PressedClose");
}

}  // namespace Rivoze::Source::Match3
