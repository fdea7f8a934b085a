/*
 * Runs a shredder whose health is the length of its paper. TakeShape orders the cells from machine
 * to tip and lays out one segment a cell; TakeDamage only lowers the health and makes sure that
 * Shred is running. Shred works off the difference between hits taken and segments shredded,
 * giving the tip cell back to the board at each step, and removes the machine once the health is
 * gone.
 */
#include "game/match3/blockers/ConfettiMachine.h"

#include "engine/animation/Tweens.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"

namespace Rivoze::Source::Match3 {

namespace {

struct Way {
    Coord step;
    float degrees;  // of paper that was drawn reaching to the right
};

// Up is a step of +1 in y. Without a direction the step is zero.
Way WayOf(CardinalDirection direction) {
    switch (direction) {
        case CardinalDirection::Left: return {{-1, 0}, 180};
        case CardinalDirection::Up: return {{0, 1}, 90};
        case CardinalDirection::Right: return {{1, 0}, 0};
        case CardinalDirection::Down: return {{0, -1}, -90};
        default: return {{0, 0}, 0};
    }
}

// Turns a number of cells along a step into a distance; a negative number leads back towards the
// machine.
Engine::Vec3 Cells(Coord step, float number) {
    return {static_cast<float>(step.x) * number * BoardGrid::tileW,
            static_cast<float>(step.y) * number * BoardGrid::tileH, 0};
}

}  // namespace

// --- The strip

void ConfettiMachine::WhenEnabled() {
    MultiSpecialBlock::WhenEnabled();
    numShredded = 0;
}

void ConfettiMachine::TakeShape(const SpecialBlockTileMulti& record) {
    MultiSpecialBlock::TakeShape(record);
    const auto* strip = dynamic_cast<const ConfettiMachineTileMulti*>(&record);
    direction = strip ? strip->direction : CardinalDirection::None;
    // From the shredder to the tip.
    std::ranges::sort(coords, {}, [&](Coord cell) { return board->grid.Index(cell.x, cell.y); });
    // Rising index runs from machine to tip for Right and Up only. FreeTip relies on the tip being
    // last.
    if (direction == CardinalDirection::Left || direction == CardinalDirection::Down)
        std::ranges::reverse(coords);
    // The machine's own cell holds no paper: four cells make three health.
    InitHealthData(static_cast<int>(coords.size()) - 1);
    LayOutStrip();
}

Engine::Vec3 ConfettiMachine::CenterPoint(const BoardGrid& grid) const { return grid.GetTilePosition(x, y); }

void ConfettiMachine::LayOutStrip() {
    // Segments are kept for reuse and only added to; those beyond the present length are switched
    // off below.
    const auto length = static_cast<std::size_t>(MaxHealth());
    while (fillSegments.size() < length) fillSegments.push_back(&segment.Make(&Object()));
    const auto [step, degrees] = WayOf(direction);
    for (std::size_t i = 0; i < fillSegments.size(); ++i) {
        Engine::SceneObject& paper = fillSegments[i]->Object();
        paper.SetActive(i < length);
        paper.SetLocalPosition(Cells(step, static_cast<float>(i + 1)));
        paper.SetLocalEulerAngles({0, 0, degrees});
        fillSegments[i]->SetSprite(i == 0 ? startSegment : i + 1 == length ? finalSegment : middleSegment);
    }
}

// --- Hits

bool ConfettiMachine::TakeDamage(int, Engine::Name, bool) {
    if (--currentHP > 0) {
        PlayDamagedAnim();
        PlayDamageSound();
        Engine::Haptics::Current().Play(damagedVibration);
    } else {
        // The piece stays until Shred is done, so it is locked against further damage meanwhile.
        SetDamageLock(Locks::mortality, true);
    }
    if (!shredding.IsRunning()) shredding = Start(Shred());
    return false;
}

Engine::Routine ConfettiMachine::Shred() {
    Engine::Token atWork = board->motions.Begin(Motion::BlockWorks);
    // The condition is read anew after each segment, so hits during the work prolong the loop. At
    // a duration of 0.5 the first segment takes about 0.17 seconds, the second 0.125, the third
    // 0.1.
    for (int inARow = 1; numShredded < MaxHealth() - HP(); ++inARow) {
        const float seconds = damageShrinkDuration / static_cast<float>(inARow + 2);
        const float beforeFalling = seconds / 4;
        board->ShowEffect("confettiMachineShreddingParticle", *this);
        PullIn(seconds);
        co_await Engine::Seconds(beforeFalling);
        FreeTip();
        co_await Engine::Seconds(seconds - beforeFalling + 0.01f);
        fillSegments[numShredded]->Object().SetActive(false);
        ++numShredded;
    }
    // Nothing is awaited between the loop's last check and this, so no hit can slip in between and
    // be forgotten.
    shredding = {};
    atWork = nullptr;
    if (HP() > 0) co_return;
    PlayDestroyedSound();
    Engine::Haptics::Current().Play(destroyedVibration);
    GameBoard& itsBoard = *board;
    // The override in this class is empty, so the effect of the base class is called by name, and
    // only now.
    MultiSpecialBlock::ShowExplosionFx();
    itsBoard.damage.RemoveTile(*this, {.onTileExit = true});
    itsBoard.rest.AskForEnd();
}

void ConfettiMachine::PullIn(float seconds) {
    const Coord step = WayOf(direction).step;
    for (int i = numShredded; i < MaxHealth(); ++i) {
        // What is shredded goes no further than under the machine.
        const Engine::Vec3 way = Cells(step, i == numShredded ? -0.85f : -1);
        Engine::SceneObject& paper = fillSegments[i]->Object();
        Engine::Tweens::Current().Move(paper, paper.Position() + way, seconds);
    }
}

void ConfettiMachine::FreeTip() {
    // The last cell left is the machine's own, which RemoveTile clears.
    if (coords.size() < 2) return;
    const auto [tipX, tipY] = coords.back();
    coords.pop_back();
    board->grid.SetTile(nullptr, tipX, tipY);
    board->gravity.OnTileExit(tipX, tipY, 0);
}

}  // namespace Rivoze::Source::Match3
