#include <cstdio>
#include <filesystem>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "apps/command-line/CommandLine.h"
#include "apps/command-line/Progress.h"
#include "engine/async/Workers.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/match3/level/LevelFile.h"
#include "game/startup/Startup.h"
#include "game/tools/MatchValidator.h"

// Makes the recorded moves of a set of levels again, and tells which boards end otherwise than on the day of
// the record.

namespace {

using Engine::Json;
using Rivoze::Source::Match3::LevelFile;
using Rivoze::Source::Match3::MatchValidator;

constexpr const char* help = R"(validate-levels [--set FOLDER] [--cores N] [--record MOVES] [LEVEL...]

Makes the recorded moves of levels again and tells which boards end otherwise than they did. Without names it takes
all levels of the set, which lies in tests/recorded if not said.
  --record MOVES   lets the game make so many moves in each level, and keeps them and how they end in the set
)";

struct Options {
    std::filesystem::path set = LOOPRIDE_RECORDED;
    int cores = Engine::Workers::Usual();
    int moves = 0;  // to record
    std::vector<std::string> levels;
};

Options Read(CommandLine line) {
    Options options;
    while (!line.IsOver()) {
        if (line.Takes("--set")) {
            options.set = line.Value();
        } else if (line.Takes("--cores")) {
            options.cores = line.Number();
        } else if (line.Takes("--record")) {
            options.moves = line.Number();
        } else {
            options.levels.push_back(line.Text());
        }
    }
    return options;
}

// A game of its own for each worker.
struct Player {
    explicit Player(const std::filesystem::path& set)
        : game({Engine::Clock::Source::Hand, {set, LOOPRIDE_CONTENT, LOOPRIDE_BUILT_CONTENT}}) {
        Game::Prepare(game);
    }
    Engine::Runtime game;
    MatchValidator validator{game};
};

// What a person reads below the level's name; nothing when all is as it was.
std::string Validate(MatchValidator& validator, const std::string& level) {
    const auto changes = validator.Validate(level);
    if (!changes) return "  " + Engine::Describe(changes.error()) + '\n';
    std::string text;
    constexpr std::size_t enough = 6;
    for (std::size_t i = 0; i < std::min(changes->size(), enough); ++i) text += "  " + (*changes)[i] + '\n';
    if (changes->size() > enough) text += "  and " + std::to_string(changes->size() - enough) + " more\n";
    return text;
}

std::string Record(MatchValidator& validator, const Options& options, const std::string& level) {
    const auto end = validator.Record(level, options.moves);
    if (!end) return "  " + Engine::Describe(end.error()) + '\n';
    const auto file = options.set / "MatchValidation/VBSFiles" / (level + "_vbs.json");
    const Engine::Result<> written =
        Engine::WriteForEverybody(file, Engine::ParseJson(LevelFile::Write(*end)).dump() + '\n');
    return written ? "" : "  " + Engine::Describe(written.error()) + '\n';
}

}  // namespace

int main(int count, char** words) {
    Options options = Read({count, words, help});
    Engine::Journal::Instance().SetEcho(false);
    try {
        const bool takesAll = options.levels.empty();
        if (takesAll) {
            const Engine::Content content({options.set});
            const auto all = MatchValidator::TestLevels();
            if (!all) throw std::runtime_error(options.set.string() + ": " + Engine::Describe(all.error()));
            options.levels = *all;
        }
        const auto begin = [&]() -> Engine::Workers::Job {
            return [&, player = std::make_shared<Player>(options.set)](int job) {
                const std::string& level = options.levels[job];
                return options.moves > 0 ? Record(player->validator, options, level)
                                         : Validate(player->validator, level);
            };
        };
        int done = 0, changed = 0;
        const auto tell = [&](int job, const std::optional<std::string>& answer) {
            const std::string text = answer.value_or("  the game broke down\n");
            if (!text.empty()) {
                ++changed;
                std::printf("%s\n%s", options.levels[job].c_str(), text.c_str());
            }
            ShowProgress(++done, options.levels.size(), "levels");
        };
        Engine::Workers::Run(static_cast<int>(options.levels.size()), options.cores, begin, tell);

        const bool records = options.moves > 0;
        if (changed == 0) {
            std::printf("All %zu levels %s.\n", options.levels.size(),
                        records ? "are recorded" : "end as they did");
        } else {
            std::printf("%d of %zu levels %s.\n", changed, options.levels.size(),
                        records ? "couldn't be recorded" : "end otherwise than they did");
        }
        return changed == 0 ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
