#include "game/match3/board/BoardRest.h"

#include <algorithm>

#include "game/level/GameScene.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/ColorBombs.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gifts.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/matching/MatchSearch.h"

namespace Rivoze::Source::Match3 {

bool BoardRest::IsBoardBusy() const {
    return board.gravity.IsAnyTileFalling() || board.collection.Count(FlightKind::TargetedFirework) > 0 ||
           board.matchResolver.IsResolving() || board.colorBombs.IsAnyColorbombActive() ||
           board.rockets.IsComboRunning() || board.explosions.IsWaitingForDelay();
}

std::array<BoardRest::Motion, 12> BoardRest::Motions() const {
    return {{{"pieces fall", board.gravity.IsAnyTileFalling()},
             {"something flies", board.collection.IsAnythingFlying()},
             {"a match is resolved", board.matchResolver.IsResolving()},
             {"a colour orb works", board.colorBombs.IsAnyColorbombActive()},
             {"rockets cross the board", board.rockets.IsComboRunning()},
             {"an explosion waits", board.explosions.IsWaitingForDelay()},
             {"something explodes", board.explosions.IsAnyExplosionActive()},
             {"a cover is at work", board.pieces.IsAnyElementAtWork()},
             {"a goal leaves", board.pieces.IsAnyGoalLeaving()},
             {"a booster works", board.boosters.IsRunning()},
             {"gifts come", board.gifts.AreDropping()},
             {"a block is at work", board.pieces.IsAnyBlockAtWork()}}};
}

bool BoardRest::IsAnythingMoving() const { return std::ranges::any_of(Motions(), &Motion::isUnderWay); }

std::string BoardRest::WhatMoves() const {
    std::string all;
    for (const auto& [what, isUnderWay] : Motions()) {
        if (isUnderWay) all += (all.empty() ? "" : ", ") + std::string(what);
    }
    return all;
}

bool BoardRest::IsGameInMotion() const {
    const M3GameStates state = board.gameScene->gameState;
    return IsAnythingMoving() || state == M3GameStates::BoosterClicked || state == M3GameStates::BoosterUsed;
}

bool BoardRest::IsPlayersTurn() const {
    using enum M3GameStates;
    const M3GameStates state = board.gameScene->gameState;
    return (state == Playing || state == Ftue || state == BoosterClicked) && board.input.IsReady() &&
           !IsAnythingMoving() && !onBoardStoppedMoving.IsRunning() && board.spawners.AreSpawnerUnitsFilled();
}

void BoardRest::EveryFrame() {
    // A turn usually ends with a landing. But what ends last may be something after which nothing falls.
    if (IsGameInMotion()) {
        hasSettled = false;
    } else if (!hasSettled && !onBoardStoppedMoving.IsRunning()) {
        OnBoardStoppedMoving();
    }
}

bool BoardRest::CheckForHoles() {
    bool anyFalls = false;
    for (const GridSpace& cell : board.grid.Cells()) anyFalls |= board.gravity.CheckToFall(cell.tile);
    return anyFalls;
}

void BoardRest::WhenLastTileLanded() {
    if (!CheckForHoles() && !board.pieces.IsAnyGoalLeaving()) OnBoardStoppedMoving();
}

void BoardRest::OnBoardStoppedMoving() {
    onBoardStoppedMoving.Stop();
    onBoardStoppedMoving = board.Start(OnBoardStoppedMovingCoroutine());
}

Engine::Routine BoardRest::OnBoardStoppedMovingCoroutine() {
    if (board.spawners.AreSpawnerUnitsFilled() &&
        !board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetBoardMatches(), false)) {
        ComeToRest();
        co_return;
    }
    co_await Engine::Seconds(0.35);
    board.spawners.ForceFillSpawners();
}

void BoardRest::ComeToRest() {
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
    if (IsGameInMotion()) return;
    if (state == Playing || state == Ftue || state == WaitingForBoard) board.gameScene->CheckEndGame();
}

}  // namespace Rivoze::Source::Match3
