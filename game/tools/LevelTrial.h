#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "game/match3/level/Level.h"

namespace Engine {
class Runtime;
}

namespace Rivoze::Source::Match3 {
class GameBoard;
class GameScene;
}  // namespace Rivoze::Source::Match3

namespace Game {

// Plays levels to their end with the game's own auto-play, some boosters and gifts, and watches: for errors
// in the log, pieces that aren't where they should be, and boards that never come to rest.
class LevelTrial {
public:
    // On a game that was prepared. It plays as fast as the machine allows.
    explicit LevelTrial(Engine::Runtime& game) : game(game) {}

    struct Outcome {
        bool isWon = false;
        int moves = 0;
        std::vector<std::string> faults;
    };
    // The same again for the same seed.
    Outcome Play(std::shared_ptr<Rivoze::Source::Match3::Level> level, std::uint64_t seed);

private:
    // In a fresh scene if the one before is on its way out.
    void EnterScene(const std::shared_ptr<Rivoze::Source::Match3::Level>& level);
    void ChooseGifts();
    void UseBooster();
    void CheckPieces(Outcome& outcome) const;
    // Something that changes as long as the level goes on.
    std::vector<int> Progress() const;

    Engine::Runtime& game;
    Engine::Random random;
    Rivoze::Source::Match3::GameScene* scene = nullptr;
    Rivoze::Source::Match3::GameBoard* board = nullptr;
};

}  // namespace Game
