#include <benchmark/benchmark.h>

#include "engine/app/Shot.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/server/GameInitializer.h"
#include "game/startup/GameServers.h"
#include "game/startup/Startup.h"

namespace Game {
namespace {

// Goal: from nothing to the first picture of the title in under half a second. The pictures are read and
// drawn anew each time.
void FromNothingToTheTitle(benchmark::State& state) {
    Engine::Journal::Instance().SetEcho(false);
    for (auto _ : state) {
        Engine::Runtime runtime(
            {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
        Prepare(runtime);
        const GameServers none;
        runtime.world.LoadScene("Title");
        runtime.RunFor(0.04);
        Engine::Shot shot;
        benchmark::DoNotOptimize(shot.Take());
    }
}
BENCHMARK(FromNothingToTheTitle)->Unit(benchmark::kMillisecond);

// Goal: a frame of the title in under 1 ms, without its drawing.
void FramesOfTheTitle(benchmark::State& state) {
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime(
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
    Prepare(runtime);
    // Without an end to the loading it stays.
    GameInitializer::Instance().ExpectServer();
    runtime.world.LoadScene("Title");
    runtime.RunFor(2);
    Engine::DrawList list;
    for (auto _ : state) {
        runtime.RunFrame();
        list.Begin(runtime.screen.Size());
        runtime.stage.Draw(list);
    }
}
BENCHMARK(FramesOfTheTitle)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Game
