#pragma once

#include <vector>

#include "engine/async/Routine.h"
#include "engine/core/Handle.h"
#include "engine/core/Name.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;

// Special pieces that take the place of candies before the first move: those that the player chose, and those
// that the host gives to a player who keeps winning.
class Gifts {
public:
    explicit Gifts(GameBoard& board) : board(board) {}

    // What waits to be given, as the level begins.
    void Prepare(std::vector<PowerupType> preLevel, int winStreak);
    // Gives what is due if there are candies enough; true when it begins.
    bool CheckPreMatchGifts();
    bool AreDropping() const { return dropping.IsRunning(); }
    void Clear() { preLevelPowerups.clear(), butlerStreak = 0; }

private:
    Engine::Routine PreLevelPowerupCoroutine();
    Engine::Routine ActivateFireStreak();
    void Replace(Candy& candy, PowerupType type, Engine::Name effect);
    bool IsStreakDue() const;
    void LetPlay();

    GameBoard& board;
    std::vector<PowerupType> preLevelPowerups;
    int butlerStreak = 0;
    Engine::RoutineHandle dropping;
};

}  // namespace Rivoze::Source::Match3
