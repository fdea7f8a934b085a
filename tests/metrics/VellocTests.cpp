/*
 * Measures frames that take no real time: the fixture's callbacks add chosen durations to a
 * number, and the stopwatch handed to Velloc reads that number, so that expected figures can be
 * written down exactly. A test sets the durations, starts markers, runs frames and then asks for
 * the formatted data or listens as a streamer. Beside the figures, the tests cover loggers,
 * streamers and markers that come and go in the middle of a frame, and the files written during
 * development. The statistics and the reading of process memory are tested without any frames.
 */
#include "metrics/Velloc.h"

#include <gmock/gmock.h>

#include <functional>

#include "engine/frame/Runtime.h"
#include "metrics/SceneTimes.h"
#include "metrics/development/ReadingsFile.h"
#include "metrics/development/VellocDevelopmentTools.h"
#include "metrics/stats/FrameStats.h"
#include "tests/support/TestFolder.h"

namespace Vuderaz::Graphics {
namespace {

using testing::Contains;
using testing::ElementsAre;

// The minimum of one sample lets tests that run only a few frames get figures. Loggers are
// switched on by name, and a test names just those whose keys it will read.
VellocConfig Config(std::initializer_list<const char*> loggers) {
    VellocConfig config{.enabled = true, .minimumSamples = 1};
    for (const char* name : loggers) config.loggers.Set(name, {.enabled = true});
    return config;
}

// The data are formatted anew at each call, and the value is copied before they go. A missing key
// becomes "none", so a failed comparison shows it instead of following a null pointer.
std::string Value(const Velloc& velloc, const std::string& key) {
    const Platform::TextMap data = velloc.GetVireoFormattedData();
    const std::string* value = data.Find(key);
    return value ? *value : "none";
}

// A game whose frames take as long as a test wants.
class VellocTest : public testing::Test {
protected:
    // The callbacks look up the durations when their phase runs, so a test may change them between
    // two frames. They are in seconds, while the formatted figures are in milliseconds: 0.002 is
    // told as "2".
    VellocTest() {
        using namespace Engine;
        runtime.frame.Add(Phase::time, "waits for the display", [this] { now += wait; });
        runtime.frame.Add(Phase::update, "plays", [this] { now += update; });
        runtime.frame.Add(Phase::draw, "draws", [this] { now += render; });
        runtime.frame.Add(Phase::endOfFrame, "saves", [this] { now += rest; });
    }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
    double now = 0, wait = 0, update = 0, render = 0, rest = 0;
    SegmentedFrameTimer::Stopwatch stopwatch = [this] { return now; };
};

// The inner block matters: Velloc has to be destroyed before the outlines are compared, which
// shows that it takes its own steps out of the frame again.
TEST_F(VellocTest, EachPartOfAFrameHasItsTime) {
    wait = 0.004, update = 0.003, render = 0.005, rest = 0.001;
    const std::string before = runtime.frame.Outline();
    {
        const Velloc velloc(Config({}), stopwatch);
        runtime.RunFrame();
        // Comparisons with NaN fail quietly, so a frame that isn't whole yet must be recognised
        // with isnan.
        EXPECT_TRUE(std::isnan(velloc.LastFrame().Work())) << "no frame was whole yet";
        runtime.RunFor(0.1);
        const FrameTimes& frame = velloc.LastFrame();
        EXPECT_NEAR(frame.idle, 0.004, 1e-9);
        EXPECT_NEAR(frame.update, 0.003, 1e-9);
        EXPECT_NEAR(frame.render, 0.005, 1e-9);
        EXPECT_NEAR(frame.other, 0.001, 1e-9);
    }
    EXPECT_EQ(runtime.frame.Outline(), before) << "a game that isn't measured pays nothing";
}

// Each row feeds one FrameStats by hand and checks only the figures it names, so a row can stay
// with what it is about.
TEST_F(VellocTest, FiguresAreSummedUp) {
    struct Case {
        const char* name;
        FrameStats stats;
        std::vector<float> values;
        std::vector<std::pair<std::string, float>> told;
    };
    const auto times = [] { return FrameStats::OfTime(1, false); };
    // For the rates 60, 60, 30 the steps are 0 and 30, so Vrb is 30 / 2 = 15, and the distances
    // from 60 are 0, 0 and 30, so Mae is 30 / 3 = 10. Rates above 60 count as 60 in both, but not
    // in Max. For the times 20, 20, 10 the target is 16.66667, and Mae is (3.33333 + 3.33333 + 0)
    // / 3 = 2.22222. With four classes to a unit, 30.3 lies between 30.25 and 30.5, whose middle
    // is 30.375.
    const Case cases[] = {
        {"a frame rate that breaks in",
         FrameStats::OfRate(1),
         {60, 60, 30},
         {{"Min", 30}, {"Max", 60}, {"Vrb", 15}, {"Mae", 10}}},
        {"what is better than the target is no fault",
         FrameStats::OfRate(1),
         {90, 60, 90},
         {{"Max", 90}, {"Vrb", 0}, {"Mae", 0}}},
        {"times that miss the target", times(), {20, 20, 10}, {{"Min", 10}, {"Mae", 2.222222f}}},
        {"quartiles are the middles of their classes",
         times(),
         {10, 10, 11, 12, 16, 16, 16, 40},
         {{"Qt1", 10.5f}, {"Med", 12.5f}, {"Qt3", 16.5f}, {"Stb", 0.25f}}},
        {"beyond the last class", times(), {500, 500, 500, 500, -5}, {{"Med", 66.5f}, {"Stb", 0.8f}}},
        {"finer classes", FrameStats::OfRate(4), {30.3f, 30.3f, 30.3f, 30.3f, 30.3f}, {{"Med", 30.375f}}},
    };
    // A copy is taken because the rows are const and adding a measurement changes the statistics.
    for (Case one : cases) {
        SCOPED_TRACE(one.name);
        for (const float value : one.values) one.stats.AddMeasurement(value);
        for (const auto& [name, value] : one.told) {
            const std::vector<VellocStat> stats = one.stats.PopulateStats();
            const auto stat = std::ranges::find(stats, name, &VellocStat::name);
            // This has to be an ASSERT: the next line reads through the iterator, which must not
            // be the end.
            ASSERT_NE(stat, stats.end());
            EXPECT_NEAR(stat->value, value, 1e-4f) << name;
        }
    }
}

// Two markers follow each other while the update grows from 2 to 8 ms. The first must keep 2 as
// its maximum, which shows that a stopped marker takes no more values. Starting a marker that
// already runs is allowed.
TEST_F(VellocTest, MarkersSumUpWhatHappensWhileTheyRun) {
    Velloc velloc(Config({"FrameTimeLogger", "SegmentedUpdateTimeLogger"}), stopwatch);
    velloc.StartMarker("Park_Scene 2");
    update = 0.002;
    runtime.RunFor(0.2);
    velloc.StartMarker("GameScene");
    velloc.StartMarker("GameScene");
    velloc.StopMarker("Park_Scene 2");
    update = 0.008;
    runtime.RunFor(0.2);
    // Keys are made of marker, logger and figure. Blanks and underscores are dropped from the
    // marker's name, so "Park_Scene 2" becomes ParkScene2.
    EXPECT_EQ(Value(velloc, "ParkScene2_SegmentedUpdateTimeLogger_Max"), "2");
    EXPECT_EQ(Value(velloc, "GameScene_SegmentedUpdateTimeLogger_Max"), "8");
    // The frame time comes from the runtime's clock, a sixtieth of a second, and not from the
    // stopwatch, which only moved by 8 ms. The median is the middle of its class, from 16 to 17,
    // while the maximum is the exact value.
    EXPECT_EQ(Value(velloc, "GameScene_FrameTimeLogger_Med"), "16.5");
    EXPECT_EQ(Value(velloc, "GameScene_FrameTimeLogger_Max"), "16.66667");

    // With true the running markers end as well, so the frames that follow have nowhere to go.
    velloc.ClearData(true);
    runtime.RunFor(0.2);
    EXPECT_TRUE(velloc.GetVireoFormattedData().Empty());

    // Both names shorten to GameScene. That is found out when the data are asked for, not when the
    // second marker starts.
    velloc.StartMarker("Game Scene");
    velloc.StartMarker("GameScene");
    runtime.RunFor(0.1);
    EXPECT_THROW(velloc.GetVireoFormattedData(), std::logic_error) << "two would have the same key";
}

// The warm-up counts values, not frames: two loggers use up its four within two frames, and the
// third frame is the first to count. The three seconds spent after the focus was lost must not
// reach the marker, whose maximum stays 0, yet they do count for the slow session: 1 / 11 =
// 0.09090909.
TEST_F(VellocTest, FramesAroundAPauseDontCount) {
    VellocConfig config = Config({"FrameTimeLogger", "SegmentedUpdateTimeLogger"});
    config.warmUpFrames = 4;
    config.subsystems.slowSessionMonitor = {.enabled = true, .slowSessionInterval = 0.1f};
    Velloc velloc(config, stopwatch);
    runtime.RunFor(0.1);
    velloc.StartMarker("GameScene");
    runtime.RunFrame();
    runtime.RunFrame();
    EXPECT_TRUE(velloc.GetVireoFormattedData().Empty()) << "four values were passed over";
    runtime.RunFrame();
    runtime.app.SetFocus(false);
    update = 3;
    runtime.RunFrame();
    update = 0;
    runtime.RunFrame();
    runtime.RunFrame();
    EXPECT_EQ(Value(velloc, "GameScene_SegmentedUpdateTimeLogger_Max"), "0");
    const std::string share = *velloc.GetVireoFormattedMetadata().Find("SlowSessionPercentile");
    EXPECT_EQ(share, "0.09090909") << "one frame of eleven was slow";
}

TEST_F(VellocTest, WhatADeviceDoesntTellIsLeftOut) {
    const VellocConfig config =
        Config({"BatteryTemperatureLogger", "MemoryLowEventLogger", "NativeMemoryLogger"});
    {
        const Velloc velloc(config, stopwatch, [] { return std::nullopt; });
        // Three loggers are asked for, but two depend on readings that the device doesn't give, so
        // only the one for native memory is left.
        ASSERT_EQ(velloc.Loggers().size(), 1u);
        EXPECT_GT(velloc.Loggers().front()->logFrame(), 1e6f);
        EXPECT_FALSE(velloc.GetVireoFormattedMetadata().Contains("MemoryLowEventCount"));
    }
    std::optional<DeviceReadings> readings = DeviceReadings{.batteryTemperature = 31, .memoryLow = 2};
    // The readings are captured by reference, so what the test changes below is what the next
    // question finds.
    Velloc velloc(config, stopwatch, [&] { return readings; });
    velloc.StartMarker("GameScene");
    runtime.RunFrame();
    readings->batteryTemperature = 35;
    readings->memoryLow = 5;
    // One second is shorter than the pause between two questions, and the five that follow are
    // enough for the next one.
    runtime.RunFor(1);
    EXPECT_EQ(Value(velloc, "GameScene_BatteryTemperatureLogger_Max"), "31") << "it isn't asked every frame";
    runtime.RunFor(5);
    EXPECT_EQ(Value(velloc, "GameScene_BatteryTemperatureLogger_Max"), "35");
    // The device counts from a beginning of its own. The marker is told the growth since then, 5 -
    // 2 = 3, whereas the metadata below keep the device's total of 5, even after the readings have
    // ceased.
    EXPECT_EQ(Value(velloc, "GameScene_MemoryLowEventLogger_Max"), "3") << "how many there were meanwhile";
    readings.reset();
    runtime.RunFor(6);
    EXPECT_EQ(*velloc.GetVireoFormattedMetadata().Find("MemoryLowEventCount"), "5");
}

TEST_F(VellocTest, AStreamerMayLeaveDuringAFrameAndSendAnotherAway) {
    Velloc velloc(Config({}), stopwatch);
    struct Streamer : IVellocStreamer {
        std::function<void()> whenAsked;
        int values = 0;
        void AddFloat(const VellocLogger&, float) override {
            ++values;
            if (whenAsked) whenAsked();
        }
    };
    Streamer first, second, third;
    const auto figure = std::make_shared<VellocLogger>(
        VellocLogger{"Points", "", [] { return 1.0f; }, [] { return std::make_unique<DefaultStats>(); }});
    const std::size_t usual = velloc.Loggers().size();
    // Each attachment counts for itself and a detachment takes away one of them, so one is left
    // here.
    velloc.AttachExtraLogger(figure);
    velloc.AttachExtraLogger(figure);
    velloc.DetachExtraLogger(figure);
    EXPECT_EQ(velloc.Loggers().size(), usual + 1) << "attached twice, and detached once";
    for (Streamer* streamer : {&first, &second, &third}) velloc.AttachStreamer(*streamer);
    // The first streamer removes itself and its neighbour while the streamers are being called.
    // Neither may be called again, and the third must not be skipped because those before it are
    // gone.
    first.whenAsked = [&] {
        velloc.DetachStreamer(first);
        velloc.DetachStreamer(second);
    };
    runtime.RunFrame();
    EXPECT_EQ(first.values, 1);
    EXPECT_EQ(second.values, 0);
    EXPECT_EQ(third.values, static_cast<int>(usual + 1)) << "it misses nothing, and hears nothing twice";
}

// A figure detaches itself while its own function runs and attaches another one three times. The
// new ones are first asked in the next frame, once for each attachment, which makes 3.
TEST_F(VellocTest, FiguresComeAndGoWhileAFrameIsMeasured) {
    Velloc velloc(Config({}), stopwatch);
    LoggerPtr once, next;
    int first = 0, later = 0;
    const auto figure = [](std::function<float()> value) {
        return std::make_shared<VellocLogger>(
            VellocLogger{"Points", "", std::move(value), [] { return std::make_unique<DefaultStats>(); }});
    };
    next = figure([&] { return static_cast<float>(++later); });
    once = figure([&] {
        // The exchange gives up the test's own pointer. From the end of this statement on, only
        // Velloc can keep the logger alive until its function has returned.
        velloc.DetachExtraLogger(std::exchange(once, nullptr));
        for (int i = 0; i < 3; ++i) velloc.AttachExtraLogger(next);
        return static_cast<float>(++first);
    });
    velloc.AttachExtraLogger(once);
    velloc.StartMarker("GameScene");
    runtime.RunFrame();
    EXPECT_EQ(later, 0) << "they count from the next frame on";
    runtime.RunFrame();
    EXPECT_EQ(first, 1);
    EXPECT_EQ(later, 3);
}

TEST_F(VellocTest, AStreamerMayBeginAndEndMarkersOfItsOwn) {
    Velloc velloc(Config({}), stopwatch);
    struct Streamer : IVellocStreamer {
        Velloc* velloc = nullptr;
        std::string told;
        void StartMarker(const std::string& name) override {
            told += '+' + name;
            // Only names of one letter lead to another marker; otherwise "in A" would begin "in in
            // A", and so on without end.
            if (name.size() == 1) velloc->StartMarker("in " + name);
        }
        void StopMarker(const std::string& name) override {
            told += '-' + name;
            if (name.size() == 1) velloc->StopMarker("in " + name);
        }
    };
    Streamer streamer;
    streamer.velloc = &velloc;
    velloc.StartMarker("A");
    velloc.StartMarker("B");
    // A streamer that comes late is told of the markers already running. Those it starts meanwhile
    // must be told once, and not again when the replay goes on.
    velloc.AttachStreamer(streamer);
    EXPECT_EQ(streamer.told, "+A+in A+B+in B");
    velloc.ClearData(true);
    EXPECT_EQ(streamer.told, "+A+in A+B+in B-A-in A-B-in B");
}

// Resident and swapped memory are added, 800 + 24 = 824, and the peak is passed over. A name
// counts only at the beginning of a line, and a line without a number adds 0.
TEST(MemoryOfProcess, CountsWhatWasSwappedOut) {
    EXPECT_EQ(MemoryOfProcess("Name:\tgame\nVmHWM:\t 900 kB\nVmRSS:\t  800 kB\nVmSwap:\t   24 kB\n"), 824);
    EXPECT_EQ(MemoryOfProcess("Name:\tVmRSS: 5\nVmRSS:\n"), 0);
}

TEST_F(VellocTest, RecordingsHoldEveryValueAndMarker) {
    const TestFolder folder;
    const auto path = folder.path / "velloc_readings.bin";
    {
        Velloc velloc(Config({}), stopwatch);
        velloc.AttachExtraLogger(std::make_shared<VellocLogger>(
            VellocLogger{"Dé", "", [] { return 1.0f; }, [] { return std::make_unique<DefaultStats>(); }}));
        velloc.StartMarker("A");
        // The marker already runs when the file is attached, so its beginning is in the recording
        // only because attaching tells of running markers.
        ReadingsFile file(path, velloc.Loggers());
        velloc.AttachStreamer(file);
        runtime.RunFrame();
        velloc.StopMarker("A");
        // The file is destroyed before Velloc, so it has to be detached first.
        velloc.DetachStreamer(file);
    }
    using namespace std::string_literals;
    // The suffix s keeps the zero bytes; as a plain literal the text would end at the first of
    // them. The file is read after the block, once it is closed.
    EXPECT_EQ(Engine::ReadWholeFile(path), "\1\0\0\0\3D??\1\1A\0\0\0\x80\x3F\1\1A"s);
    // A folder can't be opened as a file, so this is a path that is sure to fail.
    EXPECT_THROW(ReadingsFile(folder.path, {}), std::runtime_error);
}

TEST_F(VellocTest, FilesAreKeptOnlyIfAllOfThemCanBeWritten) {
    const TestFolder folder;
    Velloc velloc(Config({}));
    VellocDevelopmentTools tools(velloc);
    for (const char* name : {"velloc_events.txt", "velloc_trace.json", "velloc_readings.bin"}) {
        // A folder with the file's name keeps the file from being opened. Each of the three names
        // is blocked in turn, so that the failure also comes after other files could be opened.
        // The last call shows that the tools still work after failing.
        std::filesystem::create_directory(folder.path / name);
        EXPECT_THROW(tools.PrepareProfilingTools(folder.path), std::runtime_error) << name;
        EXPECT_FALSE(tools.AreFilesKept()) << name;
        std::filesystem::remove(folder.path / name);
    }
    tools.PrepareProfilingTools(folder.path);
    EXPECT_TRUE(tools.AreFilesKept());
}

// When no files were prepared, a report goes to the runtime's own files: the title on one line,
// then each key with its value.
TEST_F(VellocTest, ReportsCanBeKeptInAFileOfTheirOwn) {
    Velloc velloc(Config({}));
    VellocDevelopmentTools tools(velloc);
    EXPECT_FALSE(tools.AreFilesKept());
    tools.LogVellocEventData("markers", {{"GameScene", "5"}});
    EXPECT_EQ(runtime.files.Read("velloc_events.txt"), "markers\nGameScene 5\n");
}

}  // namespace
}  // namespace Vuderaz::Graphics
