#pragma once

#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "game/match3/flights/FlyingObject.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Candy;
class Element;
class GameBoard;
class GiftWrap;
class Tile;

// What some obstacles ask of the board besides taking hits: sand spreads, machines release goals, gift wraps
// swallow candies.
class BlockRules {
public:
    explicit BlockRules(GameBoard& board) : board(board) {}

    // --- Gift wraps

    // One of that colour that can still take a candy.
    GiftWrap* GetGiftWrapForColor(CandyColor color) const;
    bool IsGiftWrapActive() const;
    // Sends a candy from there into the wrap of its colour. False when none takes it.
    bool SendToGiftWrap(Candy& from, float delay, int moveNumber);

    // --- What blocks release

    // Spreads sand to a cell, or heals what lies there.
    void SpawnSand(const Tile& origin, int x, int y);
    bool IsSandSpawning() const { return numSandSpawning > 0; }
    // A goal that flies onto the board and takes a candy's place.
    void SpawnMovingGoal(MovingGoalType type, Engine::Vec3 from);
    void ReplaceCandyWithMovingGoal(Candy& target, FlyingObject& flyer, MovingGoalType type);
    Candy* GetCandyForTeddyBear() const;

    // --- Blocks that end together

    void SetSpecialBlocksComplete(SpecialBlockType type, float delay);

    // Whether one stands where it is about to be collected. The board isn't at rest before.
    bool IsTeddyBearCollecting() const;

    void Clear() { numSandSpawning = 0; }

private:
    void GiftWrapReceivedCandy(GiftWrap& wrap, int moveNumber);

    GameBoard& board;
    int numSandSpawning = 0;
};

}  // namespace Rivoze::Source::Match3
