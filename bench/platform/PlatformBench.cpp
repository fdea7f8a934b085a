/*
 * Measures what the platform's services cost the game: requests, log lines, metrics, analytics
 * events, building the platform and launching the local servers. Most cases start from Game, which
 * holds a runtime with a built platform, and take from it the service they need. Where other
 * threads or processes do part of the work, the time is taken by hand, so that only the share that
 * holds up the game counts. Frames must be run in between, as answers and the end of a launch
 * reach the caller through them.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/analytics/Analytics.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/IPlatformNetworking.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "platform/local/ServerProcess.h"
#include "platform/notifications/NotificationCenterOptions.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {
namespace {

using namespace std::chrono_literals;

// As the game builds its own: all that is logged is written.
struct Game {
    Game() { Engine::Journal::Instance().SetEcho(false); }

    // Declared before the platform, so it is built first and outlives it.
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
    // With the level Debug a trace line is dropped and an info line passes, which the two log
    // benchmarks below rely on.
    std::unique_ptr<VuderazPlatform> platform =
        VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
            .WithLoggerOptions({PlatformLogLevel::Debug})
            .Build();
};

// One entry of the answer that Requests fetches. Fields names the members for the JSON, so a new
// member has to be added there as well.
struct Product {
    std::string id, name;
    int price = 0;

    static auto Fields() { return Engine::Members<&Product::id, &Product::name, &Product::price>(); }
};

// What this thread has worked, whatever else the machine does.
std::chrono::nanoseconds ThreadTime() {
    // A single reading means little; callers subtract two that were taken on the same thread.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

// Goal: under 0.1 ms of the main thread for one request, its answer and the call back included.
void Requests(benchmark::State& state) {
    Game game;
    const std::string path = std::filesystem::temp_directory_path() / "loopride-bench.json";
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // before the first request. The vector holds as many copies of one product as the argument
    // says.
    std::ofstream(path) << ToJson(
        std::vector<Product>(state.range(0), {"com.loopride.coins", "A bag of coins", 499}));
    auto& networking = game.platform->Get<IPlatformNetworking>();
    constexpr int together = 50;
    for (auto _ : state) {
        std::size_t products = 0;
        int answers = 0;
        std::chrono::nanoseconds busy{};
        // Adds up the thread's time over several stretches of work: once for sending, then once
        // for each frame.
        const auto measure = [&](auto&& work) {
            const std::chrono::nanoseconds begun = ThreadTime();
            work();
            busy += ThreadTime() - begun;
        };
        measure([&] {
            for (int i = 0; i < together; ++i) {
                // A file address needs no server but still goes through the networking service.
                networking.SendRequest<std::vector<Product>>({HTTPMethod::Get, "file://" + path},
                                                             [&](const auto& answer) {
                                                                 // The callback refers to variables of this pass, so
                                                                 // the pass must not end before all 50 answers are
                                                                 // in. The loop below sees to that.
                                                                 products += answer.data.size();
                                                                 ++answers;
                                                             });
            }
        });
        while (answers < together) {
            // Outside of measure, so the waiting costs nothing in the figure.
            std::this_thread::sleep_for(20ms);  // the network has its own thread
            measure([&] { game.runtime.RunFrame(); });
        }
        // Every product must have come through: 50 requests with 30 products each make 1,500.
        if (products != together * static_cast<std::size_t>(state.range(0))) state.SkipWithError("no answer");
        // The share of one request: 5 ms of work for all 50 are reported as 0.1 ms.
        state.SetIterationTime(std::chrono::duration<double>(busy).count() / together);
    }
    std::filesystem::remove(path);
}
// The number of passes is fixed because the reported time leaves out the sleeping; chosen by that
// time, there would be far more passes, each waiting in steps of 20 ms.
BENCHMARK(Requests)->Arg(1)->Arg(30)->Arg(500)->UseManualTime()->Iterations(100)->Unit(
    benchmark::kMicrosecond);

// Goal: under 50 ns.
void LogLineThatIsFilteredOut(benchmark::State& state) {
    Game game;
    const PlatformLogger logger = game.platform->Get<PlatformLogger>();
    for (auto _ : state) logger.LogTrace("[Store] {0} products of {1}", 5, "coins");
}
BENCHMARK(LogLineThatIsFilteredOut);

// The counterpart to the line above the level: this one passes the filter, so it pays for the text
// and its writing too.
void LogLine(benchmark::State& state) {
    Game game;
    const PlatformLogger logger = game.platform->Get<PlatformLogger>();
    for (auto _ : state) logger.LogInfo("[Store] {0} products of {1}", 5, "coins");
}
BENCHMARK(LogLine);

// Goal: under 100 ns, on any thread.
void RecordMetric(benchmark::State& state) {
    // Static, since each thread runs this function itself and all must share one game and one
    // histogram.
    static std::unique_ptr<Game> game;
    static Histogram* histogram;
    // Only the first thread builds. The others can't use the histogram too early, as the library
    // lets no thread into the loop until all have reached it.
    if (state.thread_index() == 0) {
        game = std::make_unique<Game>();
        histogram = &game->platform->Get<PlatformTelemetry>().Metrics().CreateHistogram("duration", "", "ms");
    }
    for (auto _ : state) {
        histogram->Observe(
            1.5, {{"method", "GET"}, {"service_host", "store.loopride.example"}, {"success", "True"}});
    }
    // The loop's end waits for all threads as well, so nobody observes any more when the game
    // goes.
    if (state.thread_index() == 0) game.reset();
}
BENCHMARK(RecordMetric)->Threads(1)->Threads(4);

// Goal: under 1 ms of a frame, however slow the disk is and though no server has taken any for long. Play has
// one of these every few seconds.
void KeepAndSendEvents(benchmark::State& state) {
    Game game;
    // The platform that Game built goes first, so that the new one with analytics doesn't stand
    // beside it.
    game.platform.reset();
    game.platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                        .WithAnalytics({"loopride"})
                        .Build();
    auto& analytics = game.platform->Get<Analytics::Analytics>();
    for (auto _ : state) {
        analytics.SendEvent("LevelFinished");
        analytics.TriggerAllEventsUpload();
        state.PauseTiming();
        // The frame lets the upload go on between passes, but only the two calls above are timed.
        game.runtime.RunFrame();
        state.ResumeTiming();
    }
}
// Real time, so that waiting for a disk would show; processor time would hide it.
BENCHMARK(KeepAndSendEvents)->Unit(benchmark::kMicrosecond)->UseRealTime();

// Goal: under 50 ms, and with every service on no more than 50 ms longer.
void Build(benchmark::State& state, bool hasAllServices) {
    Game game;
    for (auto _ : state) {
        // Within the timed part: each pass also pays for taking down the platform of the pass
        // before, the first one for that of Game.
        game.platform.reset();
        VuderazPlatformBuilder builder({.projectId = "loopride", .shouldSkipAuthentication = true});
        if (hasAllServices) {
            builder.WithAnalytics({"loopride"})
                .WithSingular()
                .WithNotificationCenter({.channelData = {{"general", "General", "All of it"}}})
                .WithAdjust()
                .WithDeepLink();
            AddServicesToTry(builder);
        }
        game.platform = builder.Build();
        // The first frame after building belongs to the cost, as services may leave work for it.
        game.runtime.RunFrame();
    }
}
// The two cases differ just in the added services, so their difference is what the second goal is
// about.
BENCHMARK_CAPTURE(Build, core, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Build, allServices, true)->Unit(benchmark::kMillisecond);

// Goal: starting them holds the game up for less than 5 ms.
void LaunchServers(benchmark::State& state) {
    Game game;
    const std::filesystem::path folder = game.runtime.files.PathOf("backend");
    for (auto _ : state) {
        // The clock covers making the process object and the call of Launch, and stops before the
        // wait for the servers.
        const auto begun = std::chrono::steady_clock::now();
        auto servers = std::make_unique<ServerProcess>(LOOPRIDE_BACKEND, folder);
        const auto launching = servers->Launch();
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begun;
        while (!launching.IsDone()) game.runtime.RunFrame();
        // The wait isn't timed but is needed: without it a launch that fails would count as a
        // quick one.
        if (!launching.Get()) state.SkipWithError("they don't run");
        // Manual time is given in seconds, which is what a duration of double holds by default.
        state.SetIterationTime(taken.count());
    }
}
BENCHMARK(LaunchServers)->UseManualTime()->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Vuderaz::Platform
