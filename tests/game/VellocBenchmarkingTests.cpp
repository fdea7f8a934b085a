#include "game/platform/VellocBenchmarking.h"

#include <gmock/gmock.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/platform/GamePlatform.h"
#include "tests/support/TestFolder.h"

namespace Rivoze {
namespace {

using Engine::Journal;
using testing::HasSubstr;

TEST(VellocBenchmarkingTest, AnEveningEndsWithItsSlowestScene) {
    const TestFolder folder;
    for (const char* scene : {"Title", "BusinessScene", "GameScene"})
        folder.Write(std::string("scenes/") + scene + ".json", "[]");
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {folder.path, LOOPRIDE_SOURCE "/content"}});
    double now = 0, frame = 0;
    runtime.frame.Add(Engine::Phase::update, "plays", [&] { now += frame; });
    const Game::GamePlatform platform;
    Journal::Instance().Reset();
    Journal::Instance().SetEcho(false);
    {
        const VellocBenchmarking benchmarking(platform, false, [&] { return now; });
        for (const auto& [scene, milliseconds] :
             {std::pair("Title", 90.0), {"BusinessScene", 2.0}, {"GameScene", 5.0}, {"BusinessScene", 3.0}}) {
            frame = milliseconds / 1000;
            runtime.EnterScene(scene);
            runtime.RunFor(1);
        }
    }
    std::vector<std::string> summaries;
    std::string last;
    for (const Journal::Entry& entry : Journal::Instance().TakeNew()) {
        if (entry.text.starts_with("catalog.technicalperformance.TrackingSummary"))
            summaries.push_back(entry.text);
        last = entry.text;
    }
    // Each scene as the next began, and the last as the game ended.
    ASSERT_EQ(summaries.size(), 3u);
    EXPECT_THAT(summaries[0], HasSubstr(R"("BusinessScene_SegmentedUpdateTimeLogger_Med":"2.5")"));
    EXPECT_THAT(summaries[1], HasSubstr(R"("GameScene_SegmentedUpdateTimeLogger_Med":"5.5")"));
    EXPECT_THAT(summaries[1], Not(HasSubstr("BusinessScene")));
    EXPECT_THAT(summaries[1], HasSubstr(R"("TargetFPS":"60")"));
    EXPECT_THAT(summaries[1], HasSubstr(R"("device_model":)"));
    EXPECT_THAT(last, HasSubstr("The slowest scene was GameScene"));
}

TEST(VellocBenchmarkingTest, MeasuringMayEndInTheMiddleOfAFrame) {
    Journal::Instance().SetEcho(false);
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}});
    const Game::GamePlatform platform;
    VellocBenchmarking benchmarking(platform);
    ASSERT_TRUE(benchmarking.Tools());
    runtime.frame.Add(Engine::Phase::update, "server", [&] { benchmarking.Initialize(std::nullopt); });
    runtime.RunFor(0.1);
    EXPECT_FALSE(benchmarking.Tools());
}

}  // namespace
}  // namespace Rivoze
