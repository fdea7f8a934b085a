#include <benchmark/benchmark.h>

#include <optional>

#include "engine/core/Journal.h"
#include "engine/draw/DrawPlan.h"
#include "engine/draw/Picture.h"
#include "engine/frame/Runtime.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"

namespace Game {
namespace {

// What the pages hold that a picture is drawn from. On the graphics card each pixel takes five bytes.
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

// Goal: under 10 ms until a scene's first frame is handed to the driver, for a player who has just come into
// it from nowhere, and pages of less than 10 megapixels.
void FirstFrame(benchmark::State& state, const char* scene) {
    Engine::Journal::Instance().SetEcho(false);
    for (auto _ : state) {
        state.PauseTiming();
        std::optional<Engine::Runtime> runtime;
        runtime.emplace(Engine::RuntimeOptions{Engine::Clock::Source::Hand,
                                               {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
        for (const char* done : {"newUserFtueComplete", "enterNameFtueComplete", "ticketsReadyFtueComplete"})
            runtime->preferences.Set(done, 1);
        runtime->preferences.Set("matchLevel", 40);
        Prepare(*runtime);
        Engine::DrawList list;
        state.ResumeTiming();
        runtime->world.LoadScene(scene);
        runtime->RunFor(0.04);
        list.Begin(runtime->screen.Size());
        runtime->stage.Draw(list);
        state.PauseTiming();
        state.counters["megapixels"] = Megapixels(list);
        runtime.reset();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(FirstFrame, title, "Title")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FirstFrame, home, "BusinessScene")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FirstFrame, level, "GameScene")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FirstFrame, arcade, "CoinDozerScene")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Game
