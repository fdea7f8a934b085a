#pragma once

#include <optional>

#include "engine/core/Handle.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/level/PieceKinds.h"
#include "game/match3/matching/Match.h"

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;

// Turns matches into effects. Three candies vanish and hit what is beside them; four or more are drawn
// together into a special piece.
class MatchResolver {
public:
    explicit MatchResolver(GameBoard& board) : board(board) {}

    // False when there was nothing to do.
    bool HandleMatches(int moveNumber, std::vector<Match> matches, bool isPlayerMatch);
    // The pieces of the last swap: a special piece appears where one of them lies.
    void RememberSwap(Tile* a, Tile* b);

    // How many times what fell has matched again since the player's last move.
    int CascadeRound() const { return cascade.round; }
    // At the end of a level nothing more is resolved.
    void Lock() { isLocked = true; }
    void Clear();

private:
    // Each round of falling that a move sets off sounds higher than the one before.
    void RaiseCascade(int moveNumber);
    void ClearThree(int moveNumber, Match& match);
    void ReplaceTileWithPowerup(int moveNumber, Match& match, bool isPlayerMatch);
    // By the host.
    void Applaud(const Match& match);
    // One of the pieces sets off to the others, and counts for its goal. What lies beside it will be hit.
    void DrawTo(Tile& target, Tile& tile, int number, Neighbors& neighbors);
    // They have met, and what they become appears.
    void Unite(const std::vector<Tile*>& pieces, Coord cell, std::optional<PowerupType> powerup);
    Tile* GetMatchTileToReplace(const Match& match) const;
    // What a shape earns, if anything.
    static std::optional<PowerupType> PowerupOf(const Match& match);

    GameBoard& board;
    bool isLocked = false;
    Engine::Handle<Tile> lastTileA, lastTileB;
    struct Cascade {
        int moveNumber = -1;
        int round = 0;
        double began = 0;  // its last round
    } cascade;
};

}  // namespace Rivoze::Source::Match3
