#pragma once

#include <vector>

#include "engine/async/Routine.h"
#include "engine/core/Handle.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class HintTile;

// Shows a good swap when the player hesitates, and another one every few seconds.
class Hints {
public:
    explicit Hints(GameBoard& board) : board(board) {}

    // Begins to wait, unless the board is shuffled instead.
    void SuggestNextMatch();
    void StopSuggestedMatch();
    // Whether the piece belongs to what is shown.
    bool IsShowing(const Tile& tile) const;

    void SetFrames(std::vector<HintTile*> frames) { hintTiles = std::move(frames); }

private:
    Engine::Routine HighlightRandomMatchAsync();
    void HighlightRandomMatch();
    std::vector<PossibleSwap> Candidates();
    void ClearSuggestedMatch();
    void ToggleHintBox(const std::vector<Coord>& cells);

    GameBoard& board;
    Engine::RoutineHandle suggestedMatchCoroutine;
    std::vector<Engine::Handle<Tile>> suggestedMatch;
    std::vector<HintTile*> hintTiles;
    std::size_t swapsToHighlightIndex = 0;
};

}  // namespace Rivoze::Source::Match3
