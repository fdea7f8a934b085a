#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <vector>

#include "apps/measure-levels/Summary.h"
#include "engine/async/Workers.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/Content.h"
#include "game/match3/level/LevelFile.h"
#include "game/startup/Startup.h"

// Plays levels many times with players of three kinds, and shows how hard they are.

namespace {

constexpr const char* help = R"(measure-levels [--games N] [--cores N] [LEVEL...]

Plays each level N times (100 if not said) with each of three players, on as many cores as given (2 if not said).
The good one goes for the goals, the usual one for special pieces, the weak one makes any move. A level is a number,
a range like 11-20, or a name like samples/Crate. Without any it takes all that have numbers.
)";

struct Options {
    int games = 100, cores = 2;
    std::vector<std::string> levels;
};

Options Read(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const auto dash = word.find('-', 1);
        if ((word == "--games" || word == "--cores") && i + 1 < count) {
            (word == "--games" ? options.games : options.cores) = std::max(std::atoi(words[++i]), 1);
        } else if (std::atoi(word.c_str()) > 0 && dash != word.npos) {
            for (int level = std::atoi(word.c_str()); level <= std::atoi(word.c_str() + dash + 1); ++level)
                options.levels.push_back(std::to_string(level));
        } else if (word.starts_with("-")) {
            std::fputs(help, stderr);
            std::exit(2);
        } else {
            options.levels.push_back(word);
        }
    }
    return options;
}

using Game::LevelMeasure;
using Skill = LevelMeasure::Skill;

constexpr Skill skills[] = {Skill::Good, Skill::Usual, Skill::Weak};

// A game and who plays it.
struct Player {
    Engine::Runtime game{{Engine::Clock::Source::Hand, {LOOPRIDE_CONTENT, LOOPRIDE_BUILT_CONTENT}}};
    std::optional<LevelMeasure> measure;

    Player() {
        Game::Prepare(game);
        measure.emplace(game);
    }
};

// All tries of a level under one seed.
struct Tries {
    LevelMeasure::Try of[std::size(skills)];
};

}  // namespace

int main(int count, char** words) {
    Options options = Read(count, words);
    Engine::Journal::Instance().SetEcho(false);
    const Engine::Content content({LOOPRIDE_CONTENT, LOOPRIDE_BUILT_CONTENT});
    const bool takesAll = options.levels.empty();
    for (int level = 1; takesAll && content.Exists("Levels/" + std::to_string(level)); ++level)
        options.levels.push_back(std::to_string(level));
    std::vector<Summary> summaries;
    for (const std::string& name : options.levels) {
        const auto level = Rivoze::Source::Match3::LevelFile::Load(name);
        if (!level) {
            std::fprintf(stderr, "%s\n", Engine::Describe(level.error()).c_str());
            return 1;
        }
        summaries.emplace_back(**level);
    }

    bool hasFailed = false;
    const auto begin = [&]() -> Engine::Workers::Job {
        return [&options, player = std::make_shared<Player>()](int job) {
            Tries tries;
            for (std::size_t i = 0; i < std::size(skills); ++i)
                tries.of[i] = player->measure->Play(options.levels[job / options.games], skills[i],
                                                    job % options.games + 1);
            return std::string(reinterpret_cast<const char*>(&tries), sizeof tries);
        };
    };
    const auto add = [&](int job, const std::optional<std::string>& answer) {
        if (!answer) {
            // Without its tries the numbers would be wrong.
            hasFailed = true;
            return;
        }
        Tries tries;
        std::memcpy(&tries, answer->data(), sizeof tries);
        for (std::size_t i = 0; i < std::size(skills); ++i)
            summaries[job / options.games].Add(skills[i], tries.of[i]);
    };
    Engine::Workers::Run(static_cast<int>(options.levels.size()) * options.games, options.cores, begin, add);

    std::fputs(Summary::Heading().c_str(), stdout);
    int complaints = 0;
    for (std::size_t i = 0; i < summaries.size(); ++i) {
        std::fputs(summaries[i].Row(options.levels[i]).c_str(), stdout);
        complaints += !summaries[i].Complaint().empty();
    }
    std::printf("\n%d of %zu levels need another look.\n", complaints, summaries.size());
    return hasFailed ? 1 : 0;
}
