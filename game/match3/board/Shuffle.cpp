/*
 * Makes a swap possible again when the resting board offers none. The check starts a routine that
 * locks input, waits, and looks again whether the board is still at rest. It first mixes the
 * places of the candies and, if no mix works, recolours a few of them. Recolourings are tried out
 * on the real candies and undone at once, so the same search also tells whether the level can
 * still be helped.
 */
#include "game/match3/board/Shuffle.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/match3/pieces/Powerup.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

bool Shuffle::IsThereEnoughTilesToSwap() const {
    PerKind<CandyColor, int> numOfColor;
    for (const GridSpace& cell : board.grid.Cells()) {
        const Candy* candy = As<Candy>(cell.tile);
        // Candies that cannot fall or lie under a cover do not count. The third of one colour ends
        // the search.
        if (candy && candy->CanFall() && !cell.IsCovered() && ++numOfColor[candy->color] >= 3) return true;
    }
    return false;
}

bool Shuffle::CheckShuffleLevel() {
    // The costly search for recolourings comes last. It is required even though places are mixed
    // first, because it is the way out when mixing fails.
    if (shuffleLevelCoroutine.IsRunning() || board.rest.IsGameInMotion() ||
        board.swapSearch.IsAnyPossible() || !FindRecolorings(Openings(), board.maker.Colors())) {
        return false;
    }
    board.hints.StopSuggestedMatch();
    shuffleLevelCoroutine = board.Start(ShuffleLevelRoutine());
    return true;
}

bool Shuffle::CanAnyPowerupGoOff() const {
    // Any other special piece is enough by itself; an orb needs a candy somewhere or a special
    // piece next to it.
    const bool anyCandy = !board.pieces.GetCandies().empty();
    return std::ranges::any_of(board.pieces.GetPowerups(), [&](const Powerup* powerup) {
        // Without candies an orb needs another special piece.
        return anyCandy || powerup->type != PowerupType::ColorOrb ||
               std::ranges::any_of(CoordHelper::directions, [&](Coord step) {
                   const Coord cell = powerup->GetCoord() + step;
                   return board.grid.GetPowerup(cell.x, cell.y) != nullptr;
               });
    });
}

bool Shuffle::IsBeyondHelp() const {
    // While more is about to come, there is hope.
    return board.spawners.AreSpawnerUnitsFilled() && board.matchSearch.GetBoardMatches().empty() &&
           !board.swapSearch.IsAnyPossible() && !CanAnyPowerupGoOff() &&
           !FindRecolorings(Openings(), board.maker.Colors());
}

// --- Places

bool Shuffle::ChangePlaces() {
    // With fewer than three of any colour no arrangement could make a match, so the caller goes on
    // to colours.
    if (!IsThereEnoughTilesToSwap()) return false;
    const auto candies = board.pieces.GetCandies();
    std::vector<Coord> cells;
    for (const Candy* candy : candies) cells.push_back(candy->GetCoord());
    // Both lists run in step: there[i] is the new cell of candies[i]. As the cells are only
    // permuted, each gets exactly one candy back.
    const auto place = [&](const std::vector<Coord>& there) {
        for (std::size_t i = 0; i < candies.size(); ++i)
            board.grid.SetTile(candies[i], there[i].x, there[i].y);
    };
    // The colours may not allow any swap, so it has to end.
    constexpr int mostAttempts = 1000;
    auto mixed = cells;
    bool isSwapPossible = false;
    for (int attempt = 0; attempt < mostAttempts && !isSwapPossible; ++attempt) {
        Engine::ListShuffle::Shuffle(mixed);
        place(mixed);
        // An arrangement that already holds matches is accepted too; the routine resolves them at
        // its end.
        isSwapPossible = board.swapSearch.IsAnyPossible();
    }
    // Back to the first places, so that the recolouring starts from the board the player saw.
    if (!isSwapPossible) place(cells);
    // The grid has changed already; only the pictures still have to follow.
    for (Candy* candy : candies) {
        Engine::Tweens::Current()
            .Move(candy->Object(), board.grid.GetTilePosition(candy->x, candy->y),
                  MatchMotionSettings::ShuffleDuration)
            .Ease(MatchMotionSettings::ShuffleEasing);
    }
    return isSwapPossible;
}

// --- Colours

std::vector<Shuffle::Opening> Shuffle::Openings() const {
    std::vector<Opening> openings;
    for (Candy* candy : board.pieces.GetCandies()) {
        for (const Coord step : CoordHelper::directions) {
            const Coord goal = candy->GetCoord() + step;
            // The swap needs something at the goal that can move out of the way.
            if (!Is<Swappable>(board.grid.GetTileOrElementOnTop(goal.x, goal.y))) continue;
            const auto add = [&](Coord one, Coord other) {
                Candy* const others[]{board.grid.GetCandy(goal.x + one.x, goal.y + one.y),
                                      board.grid.GetCandy(goal.x + other.x, goal.y + other.y)};
                // The candy leaves its cell, so it cannot be its own partner. From (2, 2) to goal
                // (3, 2), the pair (4, 2) and (5, 2) counts, but (2, 2) and (4, 2) does not.
                if (others[0] && others[1] && others[0] != candy && others[1] != candy)
                    openings.push_back({candy, goal, {others[0], others[1]}});
            };
            for (const auto [x, y] : CoordHelper::directions) add({x, y}, {2 * x, 2 * y});
            add({-1, 0}, {1, 0});
            add({0, -1}, {0, 1});
        }
    }
    return openings;
}

// Sets the colours for a moment, tests, and puts them back. No candy may be listed twice: the
// second entry would remember the trial colour and restore that.
bool Shuffle::Helps(const Recolorings& recolorings) const {
    Recolorings before;
    for (const auto [candy, color] : recolorings) {
        before.push_back({candy, candy->color});
        candy->color = color;
    }
    const bool helps = board.matchSearch.GetBoardMatches().empty() && board.swapSearch.IsAnyPossible();
    for (const auto [candy, color] : before) candy->color = color;
    return helps;
}

std::optional<Shuffle::Recolorings> Shuffle::FindRecolorings(const std::vector<Opening>& openings,
                                                             const std::vector<CandyColor>& colors) const {
    // Colours are the outer loop, so an earlier colour wins over an earlier opening.
    for (const CandyColor color : colors) {
        for (const auto& [candy, goal, others] : openings) {
            Recolorings recolorings;
            for (Candy* same : {candy, others[0], others[1]}) {
                if (same->color != color) recolorings.push_back({same, color});
            }
            // A goal candy of the same colour would already stand in line with the two others and
            // make a match before any swap. It therefore has to take a different colour as well.
            Candy* between = board.grid.GetCandy(goal.x, goal.y);
            if (!between || between->color != color) {
                if (Helps(recolorings)) return recolorings;
                continue;
            }
            for (const CandyColor different : colors) {
                if (different == color) continue;
                recolorings.push_back({between, different});
                if (Helps(recolorings)) return recolorings;
                // Each trial changes the goal candy to one colour only, so the last is taken off
                // first.
                recolorings.pop_back();
            }
        }
    }
    return {};
}

std::vector<Candy*> Shuffle::ChangeColors() {
    auto openings = Openings();
    auto colors = board.maker.Colors();
    Engine::ListShuffle::Shuffle(openings);
    // Shuffled before the partition, which is stable: colours that are no active goal come first,
    // in random order, and goal colours are left for when those fail.
    Engine::ListShuffle::Shuffle(colors);
    // The board must not play for the player.
    std::ranges::stable_partition(colors, [&](CandyColor color) { return !board.goals.IsActive(color); });
    const auto recolorings = FindRecolorings(openings, colors);
    std::vector<Candy*> changed;
    if (!recolorings) return changed;
    for (const auto [candy, color] : *recolorings) {
        // Read before the removal; the new candy goes into the same cell.
        const auto [x, y] = candy->GetCoord();
        board.damage.RemoveTile(*candy);
        changed.push_back(&board.maker.CreateCandyTile(x, y, color, false));
    }
    return changed;
}

// --- The show

void Shuffle::Announce() {
    if (!board.shuffleBanner) return;
    board.shuffleBanner->SetActive(true);
    constexpr float longEnoughToRead = 1.8f;
    // The routine does not wait for this. It frees input after 0.8 seconds, so the banner stays
    // about one second longer.
    board.After(longEnoughToRead, [this] { board.shuffleBanner->SetActive(false); });
}

Engine::Routine Shuffle::ShuffleLevelRoutine() {
    Engine::Token lock = board.input.LockInput("shuffle");
    co_await Engine::Seconds(0.5);
    // The move after which there was none may have been the last.
    if (board.gameScene->IsOver()) co_return;
    // Something began to move during the wait. Input is given back and the check is made afresh
    // later.
    if (board.rest.IsGameInMotion()) {
        lock = nullptr;
        co_await Engine::Seconds(0.5);
        // CheckShuffleLevel refuses while this handle is running, so it must be cleared before the
        // call.
        shuffleLevelCoroutine = {};
        CheckShuffleLevel();
        co_return;
    }
    Announce();
    Game::PlaySFX("sfx_gp_board_shuffle");
    ++shuffleCounter;
    if (!ChangePlaces()) {
        for (const Candy* candy : ChangeColors()) board.ShowEffect("youWinPowerupSpawn", *candy);
        Game::PlaySFX("sfx_gp_tile_transform");
    }
    co_await Engine::Seconds(0.8);
    lock = nullptr;
    // Cleared before matches are handled, so that a check made from here on can start another
    // shuffle.
    shuffleLevelCoroutine = {};
    // It may have made matches by chance.
    if (!board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetBoardMatches(), false)) {
        board.hints.SuggestNextMatch();
    }
}

}  // namespace Rivoze::Source::Match3
