/*
 * Remembers the moves that the board takes, makes them again, and writes the board or the moves as
 * level files. `mode` has to be set before WhenLevelBegins, which starts the listening or the
 * replay. The list in the level in play is what they share: the listener fills it,
 * UnitTestCoroutine reads it, and MatchValidatorSaveLiveSwaps copies it into the stored level.
 */
#include "game/match3/board/SwapRecorder.h"

#include "engine/storage/Files.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using Engine::Seconds;

// --- Moves

void SwapRecorder::WhenLevelBegins() {
    // What an earlier beginning started ends first; otherwise a move could be recorded twice, or
    // two replays could play at once.
    board.input.onMoveTaken.Unsubscribe(listening);
    unitTestCoroutine.Stop();
    if (mode == Mode::Replaying) unitTestCoroutine = board.Start(UnitTestCoroutine());
    if (mode != Mode::Recording) return;
    // Recording starts from an empty list, dropping moves that the level brought along. The
    // listener relies on the list being there.
    board.level->recordedSwaps.emplace();
    listening = board.input.onMoveTaken.Subscribe([this](const RecordedSwap& move, bool holds) {
        // A swap that goes back isn't kept. The mode is asked again because saving turns it off
        // while the subscription stays.
        if (holds && mode == Mode::Recording) board.level->recordedSwaps->push_back(move);
    });
}

Engine::Routine SwapRecorder::UnitTestCoroutine() {
    // The routine walks its own copy, as the level's list may change while it waits. Without
    // recorded moves it ends after the first second.
    const auto moves = board.level->recordedSwaps.value_or(std::vector<RecordedSwap>());
    co_await Seconds(1);
    for (const RecordedSwap& move : moves) {
        co_await Play(move);
    }
}

// The move is taken by value, so that it outlives the waits. The replay goes through the same Tap,
// Swap and AimAt as the finger.
Engine::Routine SwapRecorder::Play(RecordedSwap move) {
    const auto [from, to] = std::pair(move.tile1, move.tile2);
    if (move.useBooster) {
        Game::PlaySFX("sfx_ui_btn_booster_on");
        board.gameScene->EnableBoosterMode(move.boosterType);
        const bool needsNoTarget = move.boosterType == BoosterType::Tornado;
        // This booster is used up without a cell; the others are aimed at the first cell of the
        // move.
        if (needsNoTarget) {
            co_await Seconds(0.5);
            board.gameScene->ConsumeShuffleBooster();
            co_await Seconds(1);
        } else {
            // Without a target this leaves the booster's mode.
            board.boosters.AimAt(from);
            co_await Seconds(2);
        }
        co_await WaitForRest(needsNoTarget ? 1 : 2);
        co_return;
    }
    // If nothing is left in the cell, the move is passed over without a wait and the next one
    // follows.
    if (!board.grid.GetTileOrElementOnTop(from.x, from.y)) co_return;
    // SwapInput::Tap reports this value as its second cell, which is how a tap is told from a
    // swap.
    if (to == CoordHelper::negative) {
        board.input.Tap(from);
    } else {
        board.input.Swap(from, to);
    }
    co_await Seconds(0.5);
    co_await WaitForRest(1);
}

// Looks every half second, so the rest may be noticed up to that much late; `secondsAfter` comes
// on top.
Engine::Routine SwapRecorder::WaitForRest(float secondsAfter) {
    while (board.rest.IsGameInMotion()) co_await Seconds(0.5);
    co_await Seconds(secondsAfter);
}

// --- The board as a level

namespace {

template <class Record, class Piece>
std::shared_ptr<LevelTile> RecordOf(const Piece& piece) {
    auto record = std::make_shared<Record>();
    record->type = piece.type;
    // The HP of this moment becomes the starting HP: a piece with 1 of 3 left begins with 1.
    record->startHP = piece.HP();
    return record;
}

std::shared_ptr<LevelTile> RecordOf(Tile* tile) {
    if (const Candy* candy = As<Candy>(tile)) {
        auto record = std::make_shared<CandyTile>();
        record->type = static_cast<CandyType>(candy->color);
        record->startHP = candy->HP();
        return record;
    }
    if (const Powerup* powerup = As<Powerup>(tile)) return RecordOf<PowerupTile>(*powerup);
    if (const MovingGoal* goal = As<MovingGoal>(tile)) return RecordOf<MovingGoalLevelTile>(*goal);
    // Asked before the plain block: if a wide one also passes as SpecialBlock, its root and coords
    // would otherwise be lost.
    if (const auto* wide = As<MultiSpecialBlock>(tile)) {
        const auto record = RecordOf<SpecialBlockTileMulti>(*wide);
        auto& shape = static_cast<SpecialBlockTileMulti&>(*record);
        shape.rootIndex = wide->Index();
        shape.coords = wide->coords;
        return record;
    }
    if (const SpecialBlock* block = As<SpecialBlock>(tile)) return RecordOf<SpecialBlockTile>(*block);
    // A piece of none of these kinds is written as an empty cell.
    return std::make_shared<EmptyTile>();
}

std::shared_ptr<LevelTile> RecordOf(const GridSpace& cell) {
    // Holes and floor are settled before the piece is looked at, so nothing else is written for
    // them.
    if (cell.isHole) return std::make_shared<HoleTile>();
    if (cell.isFloor) return std::make_shared<FloorTile>();
    const auto record = RecordOf(cell.tile);
    if (!cell.tile) return record;
    for (const Element* element : cell.elements) {
        auto lying = std::make_shared<LevelElement>();
        lying->elementType = element->type;
        lying->layer = element->elementLayer;
        lying->startHP = element->HP();
        record->elements->push_back(lying);
    }
    return record;
}

Engine::Result<> Save(const Level& level, const std::string& folder, const std::string& ending) {
    // An id is part of a path here, and comes out of a file.
    if (!LevelFile::IsPlainName(level.id)) return Engine::MakeError("'" + level.id + "' can't name a file");
    return Engine::Files::Current().Write(folder + level.id + ending, LevelFile::Write(level));
}

}  // namespace

Level SwapRecorder::PrintBoardToLevel() const {
    // What isn't replaced below comes along from the level in play, the recorded moves included.
    Level now(*board.level);
    now.limit = board.currentLimit;
    for (const auto& goal : now.goals) {
        if (auto* counted = dynamic_cast<AmountGoal*>(goal.get()))
            counted->amount = counted->NumRemaining(board.gameState);
    }
    now.tiles.clear();
    for (const GridSpace& cell : board.grid.Cells()) now.tiles.push_back(RecordOf(cell));
    return now;
}

Engine::Result<> SwapRecorder::MatchValidatorSaveBoardState() const {
    return Save(PrintBoardToLevel(), boardStates, "_vbs.json");
}

Engine::Result<> SwapRecorder::MatchValidatorSaveLiveSwaps() {
    // The file is read afresh and only its moves are replaced, so what play has changed in the
    // level doesn't get into it.
    const auto stored = LevelFile::Load(board.gameScene->LevelName());
    if (!stored) return stored.error();
    // The moves would end up in another level's file.
    if ((*stored)->id != board.level->id)
        return Engine::MakeError("level " + board.level->id + " was not loaded from its own file");
    (*stored)->recordedSwaps = board.level->recordedSwaps;
    // Recording ends even if the writing then fails; the errors above leave it on.
    mode = Mode::Off;
    return Save(**stored, levels, ".json");
}

}  // namespace Rivoze::Source::Match3
