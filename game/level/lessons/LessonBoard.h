#pragma once

#include <optional>
#include <vector>

#include "game/level/lessons/Lesson.h"
#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;

// A move that a lesson asks for, and the cells that it is about.
struct LessonMove {
    Coord from, to;  // the same for a tap
    std::vector<Coord> cells;

    bool Is(Coord a, Coord b) const { return (a == from && b == to) || (a == to && b == from); }
};

// Finds the pieces that a lesson needs on the board, or lays them ready. None where there is no room for
// them.
class LessonBoard {
public:
    explicit LessonBoard(GameBoard& board) : board(board) {}

    std::optional<LessonMove> Prepare(const LessonPage& page);

private:
    struct Pattern;
    static const Pattern& PatternOf(LessonShape shape);

    std::optional<LessonMove> LaySwap(LessonShape shape);
    // With its upper left corner there.
    std::optional<LessonMove> LayAt(const Pattern& pattern, Coord corner, CandyColor color);
    std::optional<LessonMove> FindPowerup(PowerupType type);
    // What an orb may be swapped with: a colour that the level asks for, so that a counter moves.
    std::optional<Coord> LayColorBeside(Coord orb);
    // Its looks come with another piece.
    void Recolor(Candy& candy, CandyColor color);
    std::optional<LessonMove> LayCombination(PowerupType first, PowerupType second);
    // All cells, those in the middle first.
    std::vector<Coord> FromTheMiddle() const;

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
