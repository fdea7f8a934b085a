/*
 * Measures levels by playing each many times and prints a table row for each. All levels are
 * loaded first, then the games are numbered through as jobs. A job plays one seed with all three
 * players and sends the tries back as plain bytes. Answers are gathered in the Summary of their
 * level, and a row is printed once its level and those before it are complete.
 */
#include <cstdio>
#include <cstring>
#include <string>
#include <vector>

#include "apps/command-line/CommandLine.h"
#include "apps/command-line/Progress.h"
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

// One level, or all of "11-20".
void AddLevels(CommandLine& line, std::vector<std::string>& levels) {
    const std::string word = line.Text();
    int first = 0, last = 0, length = 0;
    // "11-20" yields two numbers and a length of 5, where the word ends. "12" yields only one, and
    // "11-20x" goes on after the 5, so both are taken as names.
    if (std::sscanf(word.c_str(), "%d-%d%n", &first, &last, &length) < 2 || word[length] != '\0')
        return levels.push_back(word);
    if (last < first) line.Refuse(word + " ends before it begins");
    for (int level = first; level <= last; ++level) levels.push_back(std::to_string(level));
}

Options Read(CommandLine line) {
    Options options;
    while (!line.IsOver()) {
        if (line.Takes("--games")) {
            options.games = line.Number();
        } else if (line.Takes("--cores")) {
            options.cores = line.Number();
        } else {
            AddLevels(line, options.levels);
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
    // Optional because it can't be made before Prepare has run on the game. Declared after `game`,
    // it is also destroyed before it.
    std::optional<LevelMeasure> measure;

    Player() {
        Game::Prepare(game);
        measure.emplace(game);
    }
};

// All tries of a level under one seed.
struct Tries {
    // Handed over as raw bytes, so it must hold nothing that owns memory or points to it.
    LevelMeasure::Try of[std::size(skills)];
};

// A level whose games come in one by one.
struct Measured {
    Summary summary;
    int gamesLeft;
    bool isBroken = false;

    // A game without an answer still counts down; otherwise its level would never be finished and
    // would hold back the rows after it.
    void Add(const std::optional<std::string>& answer) {
        --gamesLeft;
        if (!answer) {
            isBroken = true;
            return;
        }
        Tries tries;
        std::memcpy(&tries, answer->data(), sizeof tries);
        for (std::size_t i = 0; i < std::size(skills); ++i) summary.Add(skills[i], tries.of[i]);
    }
};

}  // namespace

int main(int count, char** words) {
    Options options = Read({count, words, help});
    Engine::Journal::Instance().SetEcho(false);
    const Engine::Content content({LOOPRIDE_CONTENT, LOOPRIDE_BUILT_CONTENT});
    const bool takesAll = options.levels.empty();
    // Counts up to the first number that is missing, so levels beyond a gap aren't taken.
    for (int level = 1; takesAll && content.Exists("Levels/" + std::to_string(level)); ++level)
        options.levels.push_back(std::to_string(level));
    std::vector<Measured> levels;
    for (const std::string& name : options.levels) {
        // A name that doesn't load ends the program before the first game is played.
        const auto level = Rivoze::Source::Match3::LevelFile::Load(name);
        if (!level) {
            std::fprintf(stderr, "%s\n", Engine::Describe(level.error()).c_str());
            return 1;
        }
        levels.push_back({Summary(**level), options.games});
    }

    const auto begin = [&]() -> Engine::Workers::Job {
        // Each call of `begin` makes a player of its own, which the returned job keeps from game
        // to game.
        return [&options, player = std::make_shared<Player>()](int job) {
            Tries tries;
            // With 100 games per level, job 250 belongs to the level at index 2 and gets the seed
            // 250 % 100 + 1 = 51, the same for all three players.
            for (std::size_t i = 0; i < std::size(skills); ++i)
                tries.of[i] = player->measure->Play(options.levels[job / options.games], skills[i],
                                                    job % options.games + 1);
            return std::string(reinterpret_cast<const char*>(&tries), sizeof tries);
        };
    };
    const std::size_t games = levels.size() * options.games;
    std::fputs(Summary::Heading().c_str(), stdout);
    std::size_t told = 0;
    int played = 0, complaints = 0, broken = 0;
    const auto add = [&](int job, const std::optional<std::string>& answer) {
        levels[job / options.games].Add(answer);
        // `told` is the first level not yet shown. A level that is finished early waits here until
        // those before it are done, which keeps the rows in the order asked for.
        for (; told < levels.size() && levels[told].gamesLeft == 0; ++told) {
            const std::string& name = options.levels[told];
            if (levels[told].isBroken) {
                // Without some of its games the numbers would be wrong.
                ++broken;
                std::fprintf(stderr, "%s: the game broke down\n", name.c_str());
            } else {
                const Summary& summary = levels[told].summary;
                complaints += !summary.Complaint().empty();
                std::fputs(summary.Row(name).c_str(), stdout);
                std::fflush(stdout);
            }
        }
        ShowProgress(++played, games, "games");
    };
    Engine::Workers::Run(static_cast<int>(games), options.cores, begin, add);

    std::printf("\n%d of %zu levels need another look.\n", complaints + broken, levels.size());
    // Complaints alone don't make the run fail.
    return broken > 0 ? 1 : 0;
}
