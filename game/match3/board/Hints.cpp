/*
 * Waits while the player hesitates, then shows a possible swap by animating its pieces and framing
 * the cells where the match would form. One routine drives it: each round clears the old hint,
 * searches for swaps afresh and moves on to the next. Starting again stops the earlier routine
 * first, so two don't run side by side.
 */
#include "game/match3/board/Hints.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/HintTile.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/MatchMotionSettings.h"

namespace Rivoze::Source::Match3 {

// --- Its shape

void HintTile::Show(JoinedShape shape, const std::array<bool, 4>& corners) {
    picture->SetSprite(spriteByNumTouching[shape.pattern]);
    picture->Object().SetLocalEulerAngles({0, 0, shape.Degrees()});
    for (std::size_t i = 0; i < innerCorners.size(); ++i) innerCorners[i]->SetActive(corners[i]);
    Object().SetActive(true);
    if (auto* animator = Get<Engine::Animator>()) animator->Play("Enable");
    isShown = true;
}

void HintTile::Hide() {
    // The first call after Show plays the closing animation and leaves the object active; a
    // further one switches it off.
    if (!isShown) return Object().SetActive(false);
    if (auto* animator = Get<Engine::Animator>()) animator->Play("Disable");
    isShown = false;
}

// --- The hint

void Hints::SuggestNextMatch() {
    suggestedMatchCoroutine.Stop();
    if (board.shuffle.CheckShuffleLevel() || board.gravity.IsAnyTileFalling()) return;
    if (!board.gameScene->IsWaitingForPlayer()) return;
    suggestedMatchCoroutine = board.Start(HighlightRandomMatchAsync());
}

void Hints::StopSuggestedMatch() {
    suggestedMatchCoroutine.Stop();
    ClearSuggestedMatch();
}

bool Hints::IsShowing(const Tile& tile) const {
    return std::ranges::any_of(suggestedMatch, [&](const auto& piece) { return piece.Get() == &tile; });
}

Engine::Routine Hints::HighlightRandomMatchAsync() {
    swapsToHighlightIndex = 0;
    co_await Engine::Seconds(MatchMotionSettings::TimeBeforeRandomMatchSuggestions);
    while (!board.rest.IsGameInMotion() && board.gameScene->IsWaitingForPlayer()) {
        // Locked input only skips a round; the routine goes on and tries again after the pause.
        if (!board.input.IsLocked()) HighlightRandomMatch();
        co_await Engine::Seconds(MatchMotionSettings::TimeBetweenRandomMatchSuggestions);
    }
    ClearSuggestedMatch();
}

std::vector<PossibleSwap> Hints::Candidates() {
    auto swaps = board.swapSearch.DetectPossibleSwaps();
    // While any swap makes a special piece, only such are shown.
    if (!swaps.empty() && swaps.front().swapScore > 99) {
        // Cuts from the first swap whose biggest match has three pieces, so the swaps must come
        // with the larger matches in front: sizes 5, 4, 3, 3 leave 5, 4.
        swaps.erase(std::ranges::find_if(
                        swaps, [](const PossibleSwap& swap) { return swap.biggestMatch.Size() == 3; }),
                    swaps.end());
    }
    return swaps;
}

void Hints::HighlightRandomMatch() {
    ClearSuggestedMatch();
    const auto candidates = Candidates();
    if (candidates.empty()) return;
    // The list is made anew each round and may have shrunk, so the index is checked against its
    // present size. Three candidates are shown as 0, 1, 2, 0.
    if (swapsToHighlightIndex >= candidates.size()) swapsToHighlightIndex = 0;
    const PossibleSwap& swap = candidates[swapsToHighlightIndex++];

    const Candy* candyA = As<Candy>(swap.tileA);
    const bool movesA = candyA && candyA->color == swap.biggestMatchColor;
    const Tile& moving = movesA ? *swap.tileA : *swap.tileB;
    const Tile& other = movesA ? *swap.tileB : *swap.tileA;
    // A piece at (2, 3) that goes to (3, 3) plays SuggestedMatchR; a smaller y is down.
    const char* direction = moving.x < other.x   ? "R"
                            : moving.x > other.x ? "L"
                            : moving.y > other.y ? "D"
                                                 : "U";

    // The frame shows the match after the swap: the cell the piece moves to is in, the one it
    // leaves is out.
    std::vector<Coord> cells{other.GetCoord()};
    for (Tile* tile : swap.biggestMatch.tiles) {
        suggestedMatch.push_back(tile);
        tile->PlayAnimation(std::string("SuggestedMatch") + (tile == &moving ? direction : "S"));
        if (tile != &moving) cells.push_back(tile->GetCoord());
    }
    ToggleHintBox(cells);
}

void Hints::ClearSuggestedMatch() {
    for (const auto& piece : suggestedMatch) {
        if (!piece || !piece->Object().IsActive()) continue;
        piece->PlayIdleAnim();
        piece->Object().SetLocalPosition(board.grid.GetTilePosition(piece->x, piece->y));
        piece->Object().SetLocalRotation({});
    }
    suggestedMatch.clear();
    ToggleHintBox({});
}

void Hints::ToggleHintBox(const std::vector<Coord>& cells) {
    const auto holds = [&](Coord cell) { return std::ranges::find(cells, cell) != cells.end(); };
    for (HintTile* tile : hintTiles) {
        // Fewer than three cells make no match, so an empty list hides every frame.
        cells.size() > 2 && holds({tile->x, tile->y}) ? tile->Show(holds) : tile->Hide();
    }
}

}  // namespace Rivoze::Source::Match3
