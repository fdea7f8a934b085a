#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Result.h"
#include "game/match3/level/Level.h"

namespace Engine {
class Runtime;
}

namespace Rivoze::Source::Match3 {

class GameScene;

// Holds today's rules of the board against those of the day on which a level was recorded: makes the same
// moves again, under the same chances, and compares how the board ends. A set of recorded levels lies in a
// content folder, its list in "MatchValidation/testLevels" and the ends, with the moves that led there, in
// "MatchValidation/VBSFiles".
class MatchValidator {
public:
    // On a game that was prepared, and that nobody else plays.
    explicit MatchValidator(Engine::Runtime& game) : game(game) {}

    // What the set is to hold: names of levels.
    static Engine::Result<std::vector<std::string>> TestLevels();

    // What has changed; nothing is how it should be. An error when the level can't be played, or was never
    // recorded.
    Engine::Result<std::vector<std::string>> Validate(const std::string& name);

    // Makes the moves that the level remembers, or lets the game play its first ones, and gives what Validate
    // is to compare with.
    Engine::Result<Level> Record(const std::string& name, int moves);

private:
    using Moves = std::vector<RecordedSwap>;

    GameScene& EnterScene(std::shared_ptr<Level> level);
    // As the auto-player makes them.
    Moves FindMoves(std::shared_ptr<Level> level, int count);
    // The board when all is done and nothing moves any more, or when the level ended before.
    Engine::Result<Level> Replay(std::shared_ptr<Level> level, Moves moves);

    Engine::Runtime& game;
};

}  // namespace Rivoze::Source::Match3
