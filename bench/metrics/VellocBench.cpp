#include <benchmark/benchmark.h>

#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"
#include "metrics/SceneTimes.h"
#include "metrics/Velloc.h"

namespace Vuderaz::Graphics {
namespace {

// Goal: a hundredth of a frame at most, which is 160 microseconds; and nothing for a game that doesn't
// measure.
void MeasuredFrame(benchmark::State& state) {
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}});
    const std::string config = *runtime.content.Text("configuration/Velloc");
    std::optional<Velloc> velloc;
    SceneTimes times;
    if (state.range(0)) {
        velloc.emplace(Engine::ReadAs<VellocConfig>(Engine::ParseJson(config)));
        velloc->AttachStreamer(times);
        velloc->StartMarker("GameScene");
    }
    runtime.RunFor(1);
    for (auto _ : state) runtime.RunFrame();
}
BENCHMARK(MeasuredFrame)->ArgName("measured")->Arg(0)->Arg(1);

}  // namespace
}  // namespace Vuderaz::Graphics
