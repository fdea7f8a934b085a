#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <map>
#include <string>
#include <vector>

#include "apps/measure-levels/Summary.h"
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

// One try, on its way from a worker.
struct Report {
    int level;
    Skill skill;
    LevelMeasure::Try played;
};

// Plays each try whose turn it is. The game has one of many things, so each worker is a process of its own.
void Work(const Options& options, int worker, int answers) {
    Engine::Runtime game{{Engine::Clock::Source::Hand, {LOOPRIDE_BUILT_CONTENT, LOOPRIDE_CONTENT}}};
    Game::Prepare(game);
    LevelMeasure measure(game);
    int turn = 0;
    for (int level = 0; level < static_cast<int>(options.levels.size()); ++level) {
        for (int seed = 1; seed <= options.games; ++seed) {
            if (turn++ % options.cores != worker) continue;
            for (const Skill skill : {Skill::Good, Skill::Usual, Skill::Weak}) {
                const Report report{level, skill, measure.Play(options.levels[level], skill, seed)};
                if (write(answers, &report, sizeof report) != sizeof report) return;
            }
        }
    }
}

}  // namespace

int main(int count, char** words) {
    Options options = Read(count, words);
    Engine::Journal::Instance().SetEcho(false);
    const Engine::Content content({LOOPRIDE_CONTENT});
    const bool takesAll = options.levels.empty();
    for (int level = 1; takesAll && content.Exists("Levels/" + std::to_string(level)); ++level)
        options.levels.push_back(std::to_string(level));
    int answers[2];
    if (pipe(answers) != 0) return 1;
    for (int worker = 0; worker < options.cores; ++worker) {
        const pid_t child = fork();
        if (child < 0) {
            // Without its tries the numbers would be wrong.
            std::perror("a worker can't begin");
            return 1;
        }
        if (child > 0) continue;
        try {
            Work(options, worker, answers[1]);
            std::_Exit(0);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            std::_Exit(1);
        }
    }
    close(answers[1]);

    std::vector<Summary> summaries;
    for (const std::string& name : options.levels) {
        const auto level = Rivoze::Source::Match3::LevelFile::Load(name);
        if (!level) {
            std::fprintf(stderr, "%s\n", Engine::Describe(level.error()).c_str());
            return 1;
        }
        summaries.emplace_back(**level);
    }
    Report report;
    while (read(answers[0], &report, sizeof report) == sizeof report)
        summaries[report.level].Add(report.skill, report.played);

    std::fputs(Summary::Heading().c_str(), stdout);
    int complaints = 0;
    for (std::size_t i = 0; i < summaries.size(); ++i) {
        std::fputs(summaries[i].Row(options.levels[i]).c_str(), stdout);
        complaints += !summaries[i].Complaint().empty();
    }
    std::printf("\n%d of %zu levels need another look.\n", complaints, summaries.size());
    int status = 0;
    bool hasFailed = false;
    while (wait(&status) > 0) hasFailed |= status != 0;
    return hasFailed ? 1 : 0;
}
