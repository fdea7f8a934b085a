#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/level/GameScene.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/LevelFile.h"
#include "game/startup/Startup.h"

namespace Rivoze::Source::Match3 {
namespace {

// A level of the usual size that no player could finish.
class BoardGame {
public:
    BoardGame() {
        Engine::Journal::Instance().SetEcho(false);
        Game::Prepare(runtime);
        runtime.randoms.Seed(1);
        runtime.world.LoadScene("GameScene");
        runtime.RunFor(0.1);
        scene = runtime.world.FindOfType<GameScene>();
        scene->gameBoard->givesGifts = false;
        level.limit = 1'000'000'000;
        dynamic_cast<AmountGoal&>(*level.goals[0]).amount = level.limit;
    }
    void Begin() {
        scene->RestartGame(std::make_shared<Level>(level), false);
        runtime.RunFor(0.1);
    }
    void Put(int x, int y, PowerupType type) {
        const auto powerup = std::make_shared<PowerupTile>();
        powerup->type = type;
        level.tiles[level.Index(x, y)] = powerup;
    }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    GameScene* scene;
    Level level{"bench"};
};

// Goal: a thousand times as fast as life, which makes some 500 moves a second; then twice that.
void AutoPlay(benchmark::State& state) {
    BoardGame game;
    game.Begin();
    game.scene->gameBoard->autoPlayer.Start();
    for (auto _ : state) game.runtime.RunFrame();
    const auto rate = benchmark::Counter::kIsRate;
    state.counters["moves"] = {static_cast<double>(game.scene->gameBoard->movesPlayed), rate};
    state.counters["times as fast as life"] = {static_cast<double>(state.iterations()) / 60, rate};
}
BENCHMARK(AutoPlay)->Unit(benchmark::kMicrosecond);

// Goal: under 0.2 ms for the slowest frame while two colour orbs clear the whole board and it fills again,
// whether candies or obstacles stood there.
void SlowestFrameOfTheBusiestCascade(benchmark::State& state, bool isFullOfBlocks) {
    BoardGame game;
    if (isFullOfBlocks) std::ranges::fill(game.level.tiles, std::make_shared<SpecialBlockTile>());
    game.Put(4, 4, PowerupType::ColorOrb);
    game.Put(5, 4, PowerupType::ColorOrb);
    for (auto _ : state) {
        game.Begin();
        game.scene->gameBoard->input.Swap({4, 4}, {5, 4});
        // The processor's time, since others may work beside it.
        std::clock_t slowest = 0;
        for (int frame = 0; frame < 60 * 6; ++frame) {
            const std::clock_t began = std::clock();
            game.runtime.RunFrame();
            slowest = std::max(slowest, std::clock() - began);
        }
        state.SetIterationTime(static_cast<double>(slowest) / CLOCKS_PER_SEC);
    }
}
BENCHMARK_CAPTURE(SlowestFrameOfTheBusiestCascade, candies, false)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(50);
BENCHMARK_CAPTURE(SlowestFrameOfTheBusiestCascade, blocks, true)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(50);

// Goal: from the file to the board in under 5 ms.
void LoadingALevel(benchmark::State& state) {
    BoardGame game;
    const std::string file = LevelFile::Write(game.level);
    for (auto _ : state) {
        game.scene->RestartGame(*LevelFile::Read(file), false);
        game.runtime.RunFrame();
    }
}
BENCHMARK(LoadingALevel)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Rivoze::Source::Match3
