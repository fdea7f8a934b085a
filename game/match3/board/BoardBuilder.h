#pragma once

namespace Rivoze::Source::Match3 {

class GameBoard;

// Builds the board of a level: cells and pieces, what lies over and under them, the ground and its border.
class BoardBuilder {
public:
    explicit BoardBuilder(GameBoard& board) : board(board) {}

    void Build();

private:
    void PlacePieces();
    void LayElements();
    void SetUpWidePieces();
    void LayGround();
    void PlaceHintFrames();
    // New colours for the candies that the level leaves open, until a swap is possible.
    void RollRandomCandies();

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
