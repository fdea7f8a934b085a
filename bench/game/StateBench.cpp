/*
 * Times the player's values in two ways: a thousand awards at a stretch with the commit that
 * stores them, and the building of a runtime up to the first answer of GlobalManager. The first
 * keeps one runtime, with a folder of its own, for the whole loop; the second makes a new one in
 * each pass.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

// Goal: under 3 ms together, with what shows the values following and all of it stored.
void AThousandChangesOfThePlayersValues(benchmark::State& state) {
    Engine::Journal::Instance().SetEcho(false);
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "loopride-state-bench";
    // Values left by a run that broke off would otherwise lie there at the start.
    std::filesystem::remove_all(folder);
    {
        // The inner block ends the runtime before its folder is deleted below.
        Engine::Runtime runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}, folder});
        GlobalManager& game = GlobalManager::Instance();
        int shown = 0;
        game.playerData.tickets.Subscribe([&](int tickets) { shown = tickets; });
        const std::array awards{protos::AWARD_TICKETS, protos::AWARD_COINS, protos::AWARD_DARTS,
                                protos::AWARD_MALLETS, protos::AWARD_PRE_LEVEL_ROCKETS};
        for (auto _ : state) {
            // The five kinds take turns by i % 5, so each gets 200 awards of 1 in a pass.
            for (int i = 0; i < 1000; ++i) GainBook().Receive(awards[i % awards.size()], 1);
            runtime.preferences.Commit();
        }
        benchmark::DoNotOptimize(shown);
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(AThousandChangesOfThePlayersValues)->Unit(benchmark::kMillisecond);

// Reading all tables and values, which the title waits for. Goal: under 5 ms.
void AFreshHub(benchmark::State& state) {
    Engine::Journal::Instance().SetEcho(false);
    for (auto _ : state) {
        Engine::Runtime runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}});
        benchmark::DoNotOptimize(GlobalManager::Instance().GetLevelLoadNumber());
    }
}
BENCHMARK(AFreshHub)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Game
