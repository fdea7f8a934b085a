/*
 * Measures two costs of storing and loading: a thousand changed preferences committed at once, and
 * a request as the calling thread sees it. The first writes to a temporary folder, the second
 * reads a local file, so no network is involved.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

// The most that a frame is ever to cost is 3 ms.
void AThousandChangesInOneFrame(benchmark::State& state) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "loopride-storage-bench";
    // Remains of a broken-off run would otherwise be loaded with the store.
    std::filesystem::remove_all(folder);
    {
        // The store lives in a block of its own, so it is gone before its folder is removed.
        PreferenceStore store(folder);
        std::vector<std::string> keys;
        for (int i = 0; i < 1000; ++i)
            keys.push_back("some value of the player, number " + std::to_string(i));
        int frame = 0;
        for (auto _ : state) {
            ++frame;
            // The frame's number differs in each pass, so every value really changes.
            for (const std::string& key : keys) store.Set(key, frame);
            store.Commit();
        }
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(AThousandChangesInOneFrame)->Unit(benchmark::kMillisecond);

// What it costs the game's own thread; at most 0.1 ms.
void SendingARequest(benchmark::State& state) {
    Runtime runtime({Clock::Source::Hand, {}});
    runtime.web.Send({"file:///etc/hostname"}).Wait();
    for (auto _ : state) {
        WebRequest request{"file:///etc/hostname", "GET"};
        request.headers.Set("Content-Type", "application/json; charset=UTF-8");
        const WebTransfer transfer = runtime.web.Send(std::move(request), [](const WebAnswer&) {});
        state.PauseTiming();
        // Waiting for the file isn't timed; sending and handling the arrivals are.
        transfer.Wait();
        state.ResumeTiming();
        runtime.arrivals.Run();
    }
}
BENCHMARK(SendingARequest)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
