#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/cheats/CheatCommands.h"
#include "game/startup/Startup.h"
#include "liveops/view/OfferCommands.h"

namespace Game {
namespace {

namespace fs = std::filesystem;
using Engine::Json;

// Members that aren't expected may be there too; lists hold what is expected and nothing else.
bool Holds(const Json& answer, const Json& expected) {
    if (expected.is_object() && answer.is_object()) {
        return std::ranges::all_of(expected.items(), [&](const auto& member) {
            return answer.contains(member.key()) && Holds(answer[member.key()], member.value());
        });
    }
    return answer == expected;
}

// The scripts beside this file are played as written: after "> " stands a command of the drive tool, and
// below it what its answer must hold. An answer that isn't written down only has to be no error.
class PlayTest : public testing::TestWithParam<std::string> {};

TEST_P(PlayTest, GoesAsWritten) {
    Engine::Journal::Instance().Reset();
    Engine::Runtime runtime(
        {Engine::Clock::Source::Hand,
         {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT, LOOPRIDE_SOURCE "/tests/play"}});
    runtime.randoms.Seed(1);
    Prepare(runtime);
    Engine::Commands commands;
    AddCommands(commands);
    AddCheatCommands(commands);
    VUV::Liveops::DynamicRenderer::AddOfferCommands(commands);
    Engine::Drive drive(runtime, commands);

    std::ifstream script(LOOPRIDE_SOURCE "/tests/play/" + GetParam() + ".drive");
    std::string line, command;
    Json answer;
    for (int number = 1; std::getline(script, line); ++number) {
        SCOPED_TRACE(GetParam() + ".drive:" + std::to_string(number) + ": " + command);
        if (line.starts_with("> ")) {
            command = line;
            answer = Json::parse(drive.Run(line.substr(2)));
            // An error that the script expects stands in the next line.
            EXPECT_TRUE(script.peek() == '{' || !answer.contains("error")) << command << '\n' << answer;
        } else if (line.starts_with("{")) {
            EXPECT_TRUE(Holds(answer, Json::parse(line))) << answer << " instead of " << line;
        }
    }
    EXPECT_FALSE(command.empty()) << "an empty script";
    for (const Engine::Journal::Entry& entry : Engine::Journal::Instance().TakeNew())
        EXPECT_NE(entry.kind, Engine::Journal::Kind::Error) << entry.text;
}

std::vector<std::string> Scripts() {
    std::vector<std::string> names;
    for (const fs::directory_entry& entry : fs::directory_iterator(LOOPRIDE_SOURCE "/tests/play")) {
        const fs::path& file = entry.path();
        if (file.extension() == ".drive") names.push_back(file.stem());
    }
    std::ranges::sort(names);
    return names;
}
INSTANTIATE_TEST_SUITE_P(Scripts, PlayTest, testing::ValuesIn(Scripts()),
                         [](const auto& script) { return script.param; });

}  // namespace
}  // namespace Game
