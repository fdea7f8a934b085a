#pragma once

#include <vector>

#include "engine/async/Routine.h"
#include "engine/core/Handle.h"
#include "engine/core/Tokens.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"
#include "rules/WeightedChance.h"

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;
class PooledParticle;
class Powerup;

// How a level ends on the board. Won, every move left becomes a special piece, and all of them go off; the
// player may skip that and is paid all the same. Lost, the board falls silent.
class EndSequences {
public:
    explicit EndSequences(GameBoard& board) : board(board) {}
    ~EndSequences();

    void StartYouWinSequence();
    void StartOutOfMovesSequence();
    // The player has bought more.
    void LetPlay() { lock = nullptr; }
    // How many of a colour there would be if the show of the won level were skipped now.
    int GetPiecesAmountIfBonusSkipped(CandyColor color) const;
    // What a press on the screen does while the sequence may be skipped.
    void SkipIfPressed();

    // What the level pays: coins, tickets, and a special piece for each move left.
    void CalculateLootAwarded();
    int coinsAwarded = 0;    // before the bet multiplies it
    int ticketsAwarded = 0;  // tickets

    // What was left when the level ended, before its end changed the board.
    int movesOnMatchEnded = 0;
    PerKind<CandyColor, int> candiesOnMatchEnded;
    PerKind<PowerupType, int> powerupsOnMatchEnded;
    bool HasSkipped() const { return hasSkipped; }

    // Tickets that fly off a special piece.
    void SendBonusTickets(Powerup& powerup);

    void Clear();

private:
    Engine::Routine YouWinSequence();
    Engine::Routine OutOfMovesSequence();
    // Waits until the board is at rest, with no match left on it.
    Engine::Routine Settle();
    // A tap ends it, once it was read.
    Engine::Routine Celebrate();
    Engine::Routine SpendMoves();
    // A board against the clock may have fewer candies than seconds are left.
    void PayForSpareMoves();
    Engine::Routine FirePowerups();
    void SendTrail(Candy& target, int award, float seconds);
    void Convert(Coord cell, int award);
    void OpenWinPopup();
    void PayWhatWasSkipped();
    // Those on their way to a candy have yet to make a special piece of it.
    int UnspentMoves() const;
    void RecordBoard();

    GameBoard& board;
    Engine::RoutineHandle sequence;
    std::vector<Rules::WeightChanceElement> powerupAwards;
    std::vector<Engine::Handle<PooledParticle>> trails;  // each of a move, until it arrives
    bool canSkip = false, hasSkipped = false;
    Engine::Token lock;  // on the player's input
};

}  // namespace Rivoze::Source::Match3
