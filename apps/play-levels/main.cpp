#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fstream>
#include <map>
#include <string>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/match3/level/LevelFile.h"
#include "game/startup/Startup.h"
#include "game/tools/LevelGenerator.h"
#include "game/tools/LevelTrial.h"

// play-levels [LEVELS [SEED [FILE]]]
//
// Plays random levels to their ends and reports what goes wrong. Each level has a seed of its own, counted up
// from the one given, and can be played alone by it. With a file, the last level is written there.

int main(int count, char** words) {
    const int levels = count > 1 ? std::atoi(words[1]) : 4000;
    const auto firstSeed = static_cast<std::uint64_t>(count > 2 ? std::atoi(words[2]) : 1);
    Engine::Journal::Instance().SetEcho(false);
    try {
        Engine::Runtime game{{Engine::Clock::Source::Hand, {LOOPRIDE_CONTENT, LOOPRIDE_BUILT_CONTENT}}};
        Game::Prepare(game);
        const Game::LevelGenerator generator;
        Game::LevelTrial trial(game);

        const auto began = std::chrono::steady_clock::now();
        int moves = 0, won = 0, faulty = 0;
        std::map<std::string, int> faults;
        for (std::uint64_t seed = firstSeed; seed < firstSeed + levels; ++seed) {
            const auto level = generator.Make(seed);
            if (count > 3) std::ofstream(words[3]) << Rivoze::Source::Match3::LevelFile::Write(*level);
            const auto outcome = trial.Play(level, seed);
            moves += outcome.moves;
            won += outcome.isWon;
            faulty += !outcome.faults.empty();
            for (const std::string& fault : outcome.faults) {
                if (faults[fault]++ == 0)
                    std::printf("%llu: %s\n", static_cast<unsigned long long>(seed), fault.c_str());
            }
        }
        const std::chrono::duration<double> took = std::chrono::steady_clock::now() - began;
        std::printf("%d levels, %d moves in %.1f s: %d won, %d with faults\n", levels, moves, took.count(),
                    won, faulty);
        return faulty == 0 ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
