#include <chrono>
#include <cstdio>
#include <exception>
#include <fstream>
#include <map>
#include <string>

#include "apps/command-line/CommandLine.h"
#include "apps/command-line/Progress.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/match3/level/LevelFile.h"
#include "game/startup/Startup.h"
#include "game/tools/LevelGenerator.h"
#include "game/tools/LevelTrial.h"

constexpr const char* help = R"(play-levels [LEVELS [SEED [FILE]]]

Plays random levels to their ends, 4000 if not said, and reports what goes wrong. Each level has a seed of its own,
counted up from the one given, and can be played alone by it. With a file, the last level is written there.
)";

int main(int count, char** words) {
    CommandLine line(count, words, help);
    const int levels = line.NumberOr(4000), firstSeed = line.NumberOr(1);
    const std::string file = line.IsOver() ? "" : line.Text();
    line.End();
    Engine::Journal::Instance().SetEcho(false);
    try {
        Engine::Runtime game{{Engine::Clock::Source::Hand, {LOOPRIDE_CONTENT, LOOPRIDE_BUILT_CONTENT}}};
        Game::Prepare(game);
        const Game::LevelGenerator generator;
        Game::LevelTrial trial(game);

        const auto began = std::chrono::steady_clock::now();
        int moves = 0, won = 0, faulty = 0;
        std::map<std::string, int> faults;
        for (int played = 0; played < levels; ShowProgress(++played, levels, "levels")) {
            const std::uint64_t seed = static_cast<std::uint64_t>(firstSeed) + played;
            const auto level = generator.Make(seed);
            if (!file.empty()) {
                // Written in place, as it may be /dev/stdout.
                std::ofstream kept(file);
                kept << Rivoze::Source::Match3::LevelFile::Write(*level);
                if (!kept.flush()) throw std::runtime_error(file + " can't be written");
            }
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
