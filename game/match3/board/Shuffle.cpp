#include "game/match3/board/Shuffle.h"

#include "engine/animation/TweenManager.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

bool Shuffle::IsThereEnoughTilesToSwap() const {
    PerKind<CandyColor, int> numOfColor;
    for (const GridSpace& cell : board.grid.Cells()) {
        const Candy* candy = As<Candy>(cell.tile);
        if (candy && candy->CanFall() && !cell.IsCovered() && ++numOfColor[candy->color] >= 3) return true;
    }
    return false;
}

bool Shuffle::IsThereEnoughSpacesToShuffle() const {
    const auto isFree = [&](Coord cell) { return board.grid.GetCandy(cell.x, cell.y) != nullptr; };
    // Three in a line, and a fourth beside them to be swapped in.
    for (const Candy* candy : board.pieces.GetCandies()) {
        for (const Coord step : CoordHelper::directions) {
            const Coord first = candy->GetCoord(), second = first + step, third = second + step;
            if (!isFree(second) || !isFree(third) || isFree(third + step)) continue;
            for (const Coord cell : {first, second, third}) {
                for (const Coord side : CoordHelper::directions) {
                    const Coord fourth = cell + side;
                    if (fourth != first && fourth != second && fourth != third && isFree(fourth)) return true;
                }
            }
        }
    }
    return false;
}

bool Shuffle::CheckShuffleLevel() {
    if (shuffleLevelCoroutine.IsRunning() || board.currentLimit >= board.level->limit ||
        board.rest.IsGameInMotion() || !IsThereEnoughTilesToSwap() || board.swapSearch.IsAnyPossible() ||
        !IsThereEnoughSpacesToShuffle()) {
        return false;
    }
    board.hints.StopSuggestedMatch();
    shuffleLevelCoroutine = board.Start(ShuffleLevelRoutine());
    return true;
}

void Shuffle::Rearrange() {
    // The colours may not allow any swap, so it has to end.
    constexpr int mostAttempts = 1000;
    const auto candies = board.pieces.GetCandies();
    std::vector<Coord> cells;
    for (const Candy* candy : candies) cells.push_back(candy->GetCoord());
    for (int attempt = 0; attempt < mostAttempts && !board.swapSearch.IsAnyPossible(); ++attempt) {
        Engine::ListShuffle::Shuffle(cells);
        for (std::size_t i = 0; i < candies.size(); ++i)
            board.grid.SetTile(candies[i], cells[i].x, cells[i].y);
    }
    for (Candy* candy : candies) {
        Engine::TweenManager::Instance->Move(candy->Object(), board.grid.GetTilePosition(candy->x, candy->y),
                                             MatchMotionSettings::ShuffleDuration, {}, 0,
                                             MatchMotionSettings::ShuffleEasing);
    }
    ++shuffleCounter;
}

void Shuffle::Announce() {
    if (!board.shuffleBanner) return;
    board.shuffleBanner->SetActive(true);
    constexpr float longEnoughToRead = 1.8f;
    board.Call([this] { board.shuffleBanner->SetActive(false); }, longEnoughToRead);
}

Engine::Routine Shuffle::ShuffleLevelRoutine() {
    board.input.LockInput("shuffle triggered", true);
    co_await Engine::Seconds(0.5);
    if (board.rest.IsGameInMotion()) {
        board.input.LockInput("shuffle aborted", false);
        co_await Engine::Seconds(0.5);
        shuffleLevelCoroutine = {};
        CheckShuffleLevel();
        co_return;
    }
    Announce();
    Rearrange();
    Game::PlaySFX("sfx_gp_board_shuffle");
    co_await Engine::Seconds(0.8);
    board.input.LockInput("shuffle complete", false);
    shuffleLevelCoroutine = {};
    // It may have made matches by chance.
    if (!board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetBoardMatches(), false)) {
        board.hints.SuggestNextMatch();
    }
}

}  // namespace Rivoze::Source::Match3
