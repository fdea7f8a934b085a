/*
 * Takes the board from motion to rest. Both EveryFrame and WhenLastTileLanded lead to
 * OnBoardStoppedMoving, whose routine either resolves the matches that the fall made or goes on to
 * ComeToRest, which sees to gifts, hints and the end of the level. The flag hasSettled keeps
 * EveryFrame from following up the same rest again and again. What moves is asked of the board's
 * motions, flights and pieces each time.
 */
#include "game/match3/board/BoardRest.h"

#include <algorithm>
#include <array>

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gifts.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/matching/MatchSearch.h"

namespace Rivoze::Source::Match3 {

// Narrower than IsAnythingMoving: of the flights only targeted fireworks count, and of the motions
// only those listed.
bool BoardRest::IsBoardBusy() const {
    using enum Motion;
    static constexpr std::array disturbed{PieceFalls, MatchIsResolved, ColorOrbWorks, RocketsCross, Blast};
    return board.collection.Count(FlightKind::TargetedFirework) > 0 ||
           std::ranges::any_of(disturbed, [&](Motion motion) { return board.motions.Has(motion); });
}

bool BoardRest::IsAnythingMoving() const {
    return board.motions.HasAny() || board.collection.IsAnythingFlying() ||
           board.pieces.IsAnyElementAtWork() || board.pieces.IsAnyGoalLeaving();
}

std::string BoardRest::WhatMoves() const {
    std::string all = board.motions.ToString();
    // Joins the names with commas; with no motions but a flight and a leaving goal it gives
    // "something flies, a goal leaves".
    for (const auto& [what, isUnderWay] : {std::pair{"something flies", board.collection.IsAnythingFlying()},
                                           std::pair{"a cover is at work", board.pieces.IsAnyElementAtWork()},
                                           std::pair{"a goal leaves", board.pieces.IsAnyGoalLeaving()}}) {
        if (isUnderWay) all += (all.empty() ? "" : ", ") + std::string(what);
    }
    return all;
}

bool BoardRest::IsGameInMotion() const {
    const M3GameStates state = board.gameScene->gameState;
    // Aiming with a booster counts as motion even when all pieces rest, which holds back the
    // follow-up and the question for the end.
    return IsAnythingMoving() || state == M3GameStates::BoosterClicked || state == M3GameStates::BoosterUsed;
}

bool BoardRest::IsPlayersTurn() const {
    using enum M3GameStates;
    const M3GameStates state = board.gameScene->gameState;
    // Asks IsAnythingMoving because IsGameInMotion is true throughout BoosterClicked, a state in
    // which the player may touch the board. A follow-up that still runs could resolve matches, so
    // it has to be over as well.
    return (state == Playing || state == Ftue || state == BoosterClicked) && board.input.IsReady() &&
           !IsAnythingMoving() && !onBoardStoppedMoving.IsRunning() && board.spawners.AreSpawnerUnitsFilled();
}

void BoardRest::EveryFrame() {
    // Whoever still aims with a booster holds up an end that has come meanwhile.
    if (board.gameScene->gameState == M3GameStates::BoosterClicked && !IsAnythingMoving() &&
        (board.currentLimit <= 0 || board.goals.AreComplete()))
        board.boosters.DisableBoosterMode();
    // A turn usually ends with a landing. But what ends last may be something after which nothing falls.
    if (IsGameInMotion()) {
        // Any motion seen in a frame calls for a new follow-up once it is over.
        hasSettled = false;
    } else if (!hasSettled && !onBoardStoppedMoving.IsRunning()) {
        // What was just being swapped may have missed its fall.
        if (!CheckForHoles()) OnBoardStoppedMoving();
    }
}

bool BoardRest::CheckForHoles() {
    bool anyFalls = false;
    // The |= does not stop at the first success, so each cell gets its try, from the lowest row
    // up.
    for (const GridSpace& cell : board.grid.Cells()) anyFalls |= board.gravity.CheckToFall(cell.tile);
    return anyFalls;
}

void BoardRest::WhenLastTileLanded() {
    // While a goal is leaving nothing happens here; EveryFrame takes over when it has gone.
    if (!CheckForHoles() && !board.pieces.IsAnyGoalLeaving()) OnBoardStoppedMoving();
}

void BoardRest::OnBoardStoppedMoving() {
    // The former routine is stopped first, so that two never resolve matches side by side.
    onBoardStoppedMoving.Stop();
    onBoardStoppedMoving = board.Start(OnBoardStoppedMovingCoroutine());
}

Engine::Routine BoardRest::OnBoardStoppedMovingCoroutine() {
    // The order matters: with a spawner not yet filled, HandleMatches is not called and the
    // matches wait.
    if (board.spawners.AreSpawnerUnitsFilled() &&
        !board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetBoardMatches(), false)) {
        ComeToRest();
        co_return;
    }
    // Reached when matches were handled or spawners lacked units. This path leaves hasSettled
    // alone, so while it is false EveryFrame starts another follow-up after this one.
    co_await Engine::Seconds(0.35);
    board.spawners.ForceFillSpawners();
}

void BoardRest::ComeToRest() {
    // If something moves again already, this stays false and EveryFrame comes back later.
    hasSettled = !IsGameInMotion();
    if (board.gameScene->gameState == M3GameStates::Playing) {
        board.gifts.CheckPreMatchGifts();
        board.hints.SuggestNextMatch();
    }
    AskForEnd();
    board.grid.Validate();
}

void BoardRest::AskForEnd() {
    using enum M3GameStates;
    const M3GameStates state = board.gameScene->gameState;
    // Asked anew after the gifts and hints, so a gift that sets something moving puts the question
    // off.
    if (IsGameInMotion()) return;
    // The last goal may be reached when the level already counts as lost.
    if (state == Playing || state == Ftue || state == WaitingForBoard || state == OutOfMoves)
        board.gameScene->CheckEndGame();
}

}  // namespace Rivoze::Source::Match3
