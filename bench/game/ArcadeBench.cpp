/*
 * Plays the coin table for a fixed number of frames and times each with its drawing. The game is
 * prepared and seeded before the scene is entered, and the table is looked up only after that.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/events/arcade/CollisionController.h"
#include "game/startup/Startup.h"
#include "game/state/GainBook.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

// Goal: a frame's own work under 4 ms while somebody plays at three times the speed.
void BusyArcade(benchmark::State& state) {
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    Prepare(runtime);
    runtime.randoms.Seed(1);
    // Plenty for the 150 coins that 3000 frames drop, one every 20 frames.
    GainBook().Correct(protos::AWARD_ARCADE_TOKENS, 1'000'000);
    runtime.EnterScene("CoinDozerScene");
    runtime.RunFrame();
    CollisionController& table = *runtime.world.FindOfType<CollisionController>();
    // Starts at 1, so an argument of 1 leaves the speed alone and 3 toggles it twice.
    for (int i = 1; i < state.range(0); ++i) table.ToggleSpeed();
    Engine::DrawList list;
    int frame = 0;
    for (auto _ : state) {
        // Spreads the coins from -0.5 to 0.5: frame 20 gives 0.4, frame 40 gives 0.2.
        if (++frame % 20 == 0) table.DropCoin(static_cast<float>(frame % 11 - 5) / 10);
        runtime.RunFrame();
        list.Begin({1080, 1920});
        runtime.stage.Draw(list);
    }
    state.counters["pieces"] = static_cast<double>(table.Coins().ActiveCoins().size());
}
BENCHMARK(BusyArcade)->Arg(1)->Arg(3)->Iterations(3000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Game
