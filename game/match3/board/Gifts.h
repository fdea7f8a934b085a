#pragma once

#include <vector>

#include "engine/async/Routine.h"
#include "engine/core/Handle.h"
#include "engine/core/Name.h"
#include "game/match3/level/PieceKinds.h"

namespace Game {
enum class PreLevelPowerUpType;
}

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;

// Special pieces that take the place of candies before the first move: those that the player chose, and those
// that the host gives to a player who keeps winning.
class Gifts {
public:
    explicit Gifts(GameBoard& board) : board(board) {}

    // As the level begins: what the player chose for it, and whether there is a streak.
    void FindDue();
    // Gives what is due if there are candies enough; true when it begins.
    bool CheckPreMatchGifts();
    void Clear() { preLevelPowerups.clear(), streak = 0; }

private:
    Engine::Routine PreLevelPowerupCoroutine();
    void Drop(Candy& candy, Game::PreLevelPowerUpType type);
    Engine::Routine GiveForStreak();
    void Replace(Candy& candy, PowerupType type, Engine::Name effect);
    bool IsStreakDue() const;
    void LetPlay();

    GameBoard& board;
    std::vector<Game::PreLevelPowerUpType> preLevelPowerups;
    int streak = 0;
};

}  // namespace Rivoze::Source::Match3
