#pragma once

#include "engine/async/Routine.h"
#include "engine/core/Event.h"
#include "engine/core/Result.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// For developers: remembers the moves of a level and makes them again, so that two versions of the game can
// be held against each other by the boards that they end with.
class SwapRecorder {
public:
    explicit SwapRecorder(GameBoard& board) : board(board) {}

    enum class Mode { Off, Recording, Replaying };
    // Holds from the next beginning of a level on. Such levels begin without gifts.
    Mode mode = Mode::Off;
    void WhenLevelBegins();
    // Whether a replay has moves left to make.
    bool MovesRemaining() const { return unitTestCoroutine.IsRunning(); }

    // The board as it stands now: a level that begins where this one is.
    Level PrintBoardToLevel() const;
    // Both write below the player's own files, and only under a level's plain name.
    // Promised to other programs.
    Engine::Result<> MatchValidatorSaveBoardState() const;
    // The level's file again, with the moves in it. Ends the recording. Promised to other programs.
    Engine::Result<> MatchValidatorSaveLiveSwaps();

    static constexpr const char* boardStates = "Resources/MatchValidation/VBSFiles/";
    static constexpr const char* levels = "Resources/Levels/";

private:
    Engine::Routine UnitTestCoroutine();
    Engine::Routine Play(RecordedSwap move);
    Engine::Routine WaitForRest(float secondsAfter);

    GameBoard& board;
    Engine::Subscription listening = 0;
    Engine::RoutineHandle unitTestCoroutine;
};

}  // namespace Rivoze::Source::Match3
