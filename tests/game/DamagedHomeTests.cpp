#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/Files.h"
#include "game/park/Park.h"
#include "game/park/section/OwnSection.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"
#include "game/state/Lessons.h"
#include "tests/support/TestFolder.h"

namespace Game {
namespace {

// Somebody in Ice Island comes home, and something there is damaged.
class DamagedHomeTest : public testing::Test {
protected:
    DamagedHomeTest() {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
    }

    static std::string Half(const std::string& file) {
        const std::string whole = Engine::ReadWholeFile(file).value();
        return whole.substr(0, whole.size() / 2);
    }

    void ComeHome(const std::string& buildings) {
        runtime.emplace(Engine::RuntimeOptions{
            Engine::Clock::Source::Hand, {broken.path, LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
        auto& store = runtime->preferences;
        Lessons::Skip(Lessons::Which::All, store);
        for (const auto& [key, value] : std::map<std::string, int>{
                 {"coins", 500}, {"stars", stars}, {"parkLevel", 1}, {"sectionLevel", 1}, {"matchLevel", 11}})
            store.Set(key, value);
        store.Set("buildStates", buildings);
        Prepare(*runtime);
        runtime->world.LoadScene("BusinessScene");
        runtime->RunFor(2);
    }

    // The player has what they had, and can go anywhere from here.
    void ExpectNothingLost() {
        EXPECT_EQ(GlobalManager::Instance().playerData.coins.Get(), 500);
        EXPECT_EQ(Park::Instance().Stars(), stars);
        EXPECT_EQ(Park::Instance().Place(), (Rules::ParkPlace{1, 1}));
        const auto* section = runtime->world.FindOfType<OwnSection>();
        EXPECT_EQ(section->View().Look()->Attractions().size(), 5u);
        Engine::Commands commands;
        AddCommands(commands);
        Engine::Drive drive(*runtime, commands);
        for (const char* command : {"press Map", "step 1", "press Park", "step 1", "press LevelButton"})
            EXPECT_EQ(drive.Run(command).find("error"), std::string::npos) << command;
    }

    // All that was told.
    static std::string Errors() {
        std::string errors;
        for (const Engine::Journal::Entry& entry : Engine::Journal::Instance().TakeNew())
            if (entry.kind == Engine::Journal::Kind::Error) errors += entry.text + '\n';
        return errors;
    }

    static constexpr int stars = 15 + 25 + 3;
    static constexpr const char* whole =
        R"([{"buildState":"BUILDABLE","buildLevel":2},{"buildState":"BUILDABLE",
        "buildLevel":0},{"buildState":"DAMAGED","buildLevel":2},{"buildState":"BUILDABLE","buildLevel":0},
        {"buildState":"BUILDABLE","buildLevel":0}])";

    const TestFolder broken;
    std::optional<Engine::Runtime> runtime;
};

TEST_F(DamagedHomeTest, AParkWhoseFileIsTornKeepsWhatStandsThere) {
    const std::string file = "Parks/json/AdventureIslands.json";
    broken.Write(file, Half(LOOPRIDE_SOURCE "/content/" + file));
    ComeHome(whole);
    EXPECT_NE(Errors().find("A park is missing: Parks/json/AdventureIslands"), std::string::npos);
    ExpectNothingLost();
    EXPECT_NE(runtime->preferences.Get("buildStates", "").find(R"("DAMAGED","buildLevel":2)"),
              std::string::npos)
        << "until the file is whole again";
}

TEST_F(DamagedHomeTest, TheFirstParkStandsInForTornPictures) {
    const std::string file = "attractions/IceIsland/atlas/IceIsland-1-0.webp";
    broken.Write(file, Half(LOOPRIDE_BUILT_CONTENT "/" + file));
    ComeHome(whole);
    EXPECT_NE(Errors().find("'Ice Island' can't be shown"), std::string::npos);
    ExpectNothingLost();
    EXPECT_EQ(Park::Instance().Stages(), 3);
}

TEST_F(DamagedHomeTest, WhatTheStoreHasLostIsBuiltAnewFromItsStars) {
    ComeHome(std::string(whole).substr(0, 60));
    EXPECT_NE(Errors().find("'buildStates' is lost"), std::string::npos);
    ExpectNothingLost();
    EXPECT_EQ(Park::Instance().Stages(), 3);
}

}  // namespace
}  // namespace Game
