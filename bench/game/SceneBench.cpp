#include <benchmark/benchmark.h>
#include <malloc.h>

#include <optional>

#include "engine/app/Shot.h"
#include "engine/core/Journal.h"
#include "engine/draw/DrawPlan.h"
#include "engine/draw/Picture.h"
#include "engine/frame/Runtime.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"

namespace Game {
namespace {

// What the pages hold that a picture is drawn from. On the graphics card each pixel takes a little
// more than five bytes.
double Megapixels(const Engine::DrawList& list) {
    Engine::DrawPlan plan;
    plan.Make(list);
    double pixels = 0;
    for (const Engine::DrawPlan::Page page : plan.Pages()) {
        if (page.kind != Engine::DrawList::Kind::Picture) continue;
        const std::string& name = Engine::Sprites::Current().Pages()[page.number].file;
        const auto file = Engine::Content::Current().Find(name, {""});
        if (!file) continue;
        const auto picture = Engine::Picture::Read(*file);
        if (picture) pixels += static_cast<double>(picture->width) * picture->height;
    }
    return pixels / 1e6;
}

// The game of somebody who has played for a while.
struct SomebodysGame {
    SomebodysGame() {
        Engine::Journal::Instance().SetEcho(false);
        for (const char* done : {"newUserFtueComplete", "enterNameFtueComplete", "ticketsReadyFtueComplete"})
            runtime.preferences.Set(done, 1);
        runtime.preferences.Set("matchLevel", 40);
        Prepare(runtime);
    }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

// Goal: under 10 ms until a scene's first frame is handed to the driver, for a player who has just come into
// it from nowhere, and pages of less than 10 megapixels.
void FirstFrame(benchmark::State& state, const char* scene) {
    for (auto _ : state) {
        state.PauseTiming();
        std::optional<SomebodysGame> game(std::in_place);
        Engine::DrawList list;
        state.ResumeTiming();
        game->runtime.world.LoadScene(scene);
        game->runtime.RunFor(0.04);
        list.Begin(game->runtime.screen.Size());
        game->runtime.stage.Draw(list);
        state.PauseTiming();
        state.counters["megapixels"] = Megapixels(list);
        game.reset();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(FirstFrame, title, "Title")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FirstFrame, home, "BusinessScene")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FirstFrame, level, "GameScene")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FirstFrame, arcade, "CoinDozerScene")->Unit(benchmark::kMillisecond);

// Goal: less than 180 MB for home and for the title, behind which home's pictures are read, and 90 for a
// level, all that is drawn from included: where there is no graphics card, pages and shaders lie in the same
// memory.
void Memory(benchmark::State& state, const char* scene, int shots) {
    for (auto _ : state) {
        SomebodysGame game;
        Engine::Shot shot;
        game.runtime.world.LoadScene(scene);
        // What is expected arrives a page at a time.
        for (int i = 0; i < shots; ++i) {
            game.runtime.RunFor(0.1);
            shot.Take();
        }
        const struct mallinfo2 heap = mallinfo2();
        state.counters["MB"] = static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6;
    }
}
BENCHMARK_CAPTURE(Memory, title, "Title", 1)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Memory, home, "BusinessScene", 20)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Memory, level, "GameScene", 20)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Game
