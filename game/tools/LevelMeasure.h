#pragma once

#include <cstdint>
#include <string>

#include "game/match3/board/AutoPlayer.h"
#include "game/match3/level/Level.h"

namespace Engine {
class Runtime;
}

namespace Game {

// Finds out how hard a level is: lets auto-play try it as a player does who sees it for the first time,
// without boosters and gifts.
class LevelMeasure {
public:
    using Skill = Rivoze::Source::Match3::AutoPlayer::Skill;

    // On a game that was prepared.
    explicit LevelMeasure(Engine::Runtime& game) : game(game) {}

    struct Try {
        // Moves, or seconds on a level against the clock. Whoever runs out of them plays on for a while, to
        // see how many were missing.
        int limitNeeded = 0;
        bool isWon = false;  // however many it took
        // Until the level's moves were used up or it was won, with the time that people take to think.
        float seconds = 0;
        int shuffles = 0;
        // No move was left to make, or nothing came to rest.
        bool isDeadEnd = false;
    };
    // The same again for the same seed. The level has to exist.
    Try Play(const std::string& level, Skill skill, std::uint64_t seed);

    // Moves, or seconds. More than that wouldn't make a bad level a good one.
    static int MostTried(const Rivoze::Source::Match3::Level& level);

private:
    Engine::Runtime& game;
};

}  // namespace Game
