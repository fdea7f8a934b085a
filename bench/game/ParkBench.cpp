#include <benchmark/benchmark.h>

#include "engine/app/Shot.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"

namespace Game {
namespace {

// Home when all parks are built: every attraction is complete, and so alive. No lesson or dialog hides them.
struct LivelyHome {
    LivelyHome() {
        Engine::Journal::Instance().SetEcho(false);
        for (const char* done : {"newUserFtueComplete", "enterNameFtueComplete", "ticketsReadyFtueComplete"})
            runtime.preferences.Set(done, 1);
        runtime.preferences.Set("matchLevel", 40);
        Prepare(runtime);
        GlobalManager& game = GlobalManager::Instance();
        game.playerData.parkLevel.Set(game.rules.parks.Count());
        runtime.world.LoadScene("BusinessScene");
        runtime.RunFor(3);
    }
    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

// Goal: under 4 ms a frame, up to handing it to the driver.
void FramesOfALivelyPark(benchmark::State& state) {
    LivelyHome home;
    Engine::DrawList list;
    for (auto _ : state) {
        home.runtime.RunFrame();
        list.Begin(home.runtime.screen.Size());
        home.runtime.stage.Draw(list);
    }
}
BENCHMARK(FramesOfALivelyPark)->Unit(benchmark::kMicrosecond);

// Goal: under half a second until home is on the screen again after a level, its drawing included.
void HomeAfterALevel(benchmark::State& state) {
    LivelyHome home;
    Engine::Shot shot;
    benchmark::DoNotOptimize(shot.Take());
    for (auto _ : state) {
        state.PauseTiming();
        home.runtime.world.LoadScene("GameScene");
        home.runtime.RunFor(1);
        benchmark::DoNotOptimize(shot.Take());
        state.ResumeTiming();
        home.runtime.world.LoadScene("BusinessScene");
        home.runtime.RunFor(0.04);
        benchmark::DoNotOptimize(shot.Take());
    }
}
BENCHMARK(HomeAfterALevel)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Game
