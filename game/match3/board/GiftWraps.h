#pragma once

#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;
class GiftWrap;

// Leads candies into the gift wraps that wait for their colour, and unpacks those that are full.
class GiftWraps {
public:
    explicit GiftWraps(GameBoard& board) : board(board) {}

    // One of that colour that can still take a candy.
    GiftWrap* GetGiftWrapForColor(CandyColor color) const;
    bool IsGiftWrapActive() const;
    // Sends a candy from where it stands into the wrap of its colour. False when none takes it.
    bool Collect(Candy& candy, float delay, int moveNumber);

private:
    void GiftWrapReceivedCandy(GiftWrap& wrap, int moveNumber);
    void Unpack(GiftWrap& wrap);

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
