#include "game/match3/board/AutoPlayer.h"

#include "engine/core/Random.h"
#include "game/level/GameScene.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/pieces/Powerup.h"

namespace Rivoze::Source::Match3 {

namespace {

int PairScore(PowerupType type) {
    switch (type) {
        case PowerupType::ColorOrb: return 500;
        case PowerupType::TNT: return 300;
        case PowerupType::WingedBomb: return 25;
        default: return 50;
    }
}

}  // namespace

void AutoPlayer::Start(int freeContinues) {
    Stop();
    continuesLeft = freeContinues;
    autoPlayerCoroutine = board.Start(AutoPlayerCoroutine());
}

bool AutoPlayer::TakesContinue() {
    if (!autoPlayerCoroutine.IsRunning() || continuesLeft == 0) return false;
    --continuesLeft;
    return true;
}

bool AutoPlayer::IsReady() const {
    return board.gameScene->gameState == M3GameStates::Playing && board.rest.IsPlayersTurn();
}

Engine::Routine AutoPlayer::AutoPlayerCoroutine() {
    while (true) {
        while (!IsReady()) co_await Engine::NextFrame();
        co_await Engine::Seconds(0.25);
        if (!IsReady() || board.shuffle.CheckShuffleLevel() || CombinePowerups()) continue;
        const auto powerups = board.pieces.GetPowerups();
        const bool hasSwaps = board.swapSearch.IsAnyPossible();
        if (!powerups.empty() &&
            (!hasSwaps || (powerups.size() == 1 && Engine::Randoms::Current().play.Int(5) == 0))) {
            board.input.Tap(powerups.front()->GetCoord());
        } else if (hasSwaps) {
            PlayBestSwap();
        }
        co_await Engine::NextFrame();
    }
}

bool AutoPlayer::CombinePowerups() {
    Powerup *best = nullptr, *partner = nullptr;
    for (Powerup* powerup : board.pieces.GetPowerups()) {
        for (const Coord side : {Coord{-1, 0}, Coord{0, 1}, Coord{1, 0}, Coord{0, -1}}) {
            const Coord cell = powerup->GetCoord() + side;
            Powerup* neighbor = board.grid.GetPowerup(cell.x, cell.y);
            if (!neighbor || neighbor->DamageLocked() || powerup->DamageLocked() ||
                board.grid.IsCovered(*neighbor))
                continue;
            if (best && PairScore(powerup->type) <= PairScore(best->type)) continue;
            best = powerup, partner = neighbor;
        }
    }
    return best && board.input.Swap(best->GetCoord(), partner->GetCoord());
}

void AutoPlayer::PlayBestSwap() {
    for (const PossibleSwap& swap : board.swapSearch.DetectPossibleSwaps()) {
        if (board.input.Swap(swap.tileA->GetCoord(), swap.tileB->GetCoord())) return;
    }
}

}  // namespace Rivoze::Source::Match3
