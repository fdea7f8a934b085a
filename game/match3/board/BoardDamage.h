#pragma once

#include <vector>

#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class Element;
class GameBoard;
class Tile;

// One hit, or several at once.
struct Hit {
    // The move to which it is counted; -1 stands for the one being played.
    int moveNumber = -1;
    Engine::Name origin;
    bool showFx = true;
    // Whether a destroyed piece may do what it does when it goes: special pieces go off.
    bool onDestroyAllowed = true;
    // Whether the pieces above may follow at once.
    bool onTileExit = false;
    // Whether what lies under the piece is hit first.
    bool allowDmgElement = false;
};

// How a piece leaves the board without a hit.
struct Removal {
    bool showFx = false;
    bool onDestroyAllowed = false;
    bool onTileExit = false;
    // Else the caller keeps the piece.
    bool returnToPool = true;
};

// A piece beside a match, and how often the match touches it.
struct NeighborInfo {
    Coord coord;
    int numHits = 1;
};
using Neighbors = Engine::OrderedMap<Tile*, NeighborInfo>;

// Hits pieces, and takes those off the board that do not survive.
class BoardDamage {
public:
    explicit BoardDamage(GameBoard& board) : board(board) {}

    // True when the piece was destroyed. Every hit on the board comes through here or through DamageGroup.
    bool Damage(Tile* tile, const Hit& hit);
    // Hits pieces from the lowest row up, and lets others follow only when all are hit. The pieces beside
    // them join `tiles`.
    void DamageGroup(std::vector<Tile*>& tiles, const Hit& hit, const Neighbors& neighbors = {});
    void DamageGroup(std::vector<Tile*>&& tiles, const Hit& hit, const Neighbors& neighbors = {}) {
        DamageGroup(tiles, hit, neighbors);
    }
    // The topmost cover of a cell, and the one under its piece.
    bool DamageElement(int x, int y, const Hit& hit);
    bool DamageElementUnder(int x, int y, const Hit& hit);

    // Adds the pieces beside a cell that a match there hits.
    void AddNeighborTilesToGivenList(int x, int y, Neighbors& neighbors) const;
    static bool IsMultiDamageable(Tile* tile);

    void RemoveTile(Tile& tile, const Removal& how = {}, int moveNumber = -1);
    // Its effect, and what it adds to the level's count and tickets.
    void DamageTileVisually(Tile& tile, bool showFx);
    void RemoveTileFromBoard(Tile& tile, int moveNumber, const Removal& how);
    // The hidden candy of a swipe into an empty cell.
    void RemoveFakeTileFromBoard(Tile& tile);

private:
    int Move(int moveNumber) const;
    void CountHit(Tile& tile, int moveNumber);
    // One hit with all that follows from it.
    bool Strike(Tile& tile, const Hit& hit, bool onTileExit);

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
