/*
 * Measures the cost of a whole frame for three kinds of load: objects with moving parts, objects
 * whose component does nothing, and waiting routines. Each benchmark fills a Runtime whose clock
 * is set by hand, then times RunFrame alone.
 */
#include <benchmark/benchmark.h>

#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

struct Walker : Component {
    void EveryFrame() override { distance += Clock::Current().DeltaSeconds(); }
    float distance = 0;
};

// Overrides nothing, so it can stand for an idle component and also own routines.
struct Idler : Component {};

// Each wait lasts until the next frame, so a routine makes one step a frame and never ends.
Routine StepForEver() {
    while (true) co_await NextFrame();
}

// Goal: 2,000 objects, each with a component, a tween and an animator, in under 1 ms.
void BusyObjects(benchmark::State& state) {
    Runtime runtime({Clock::Source::Hand, {}});
    auto controller = std::make_shared<AnimatorController>(AnimatorController::Read("Pulse", ParseJson(R"({
        "states": { "Pulse": { "length": 1, "loop": true, "tracks": { "": { "Scale": [[0, 1], [0.5, 1.1], [1, 1]] } } } }
    })")));
    runtime.animatorControllers.Put("Pulse", controller);
    for (int i = 0; i < state.range(0); ++i) {
        SceneObject& object = runtime.world.Create("Object");
        object.Add<Walker>();
        object.Add<Animator>().SetController("Pulse");
        runtime.tweens.Move(object, {10, 10}, 1e6f);
    }
    // Runs some frames first, so that the work of starting up isn't timed.
    runtime.RunFor(0.1);
    for (auto _ : state) runtime.RunFrame();
}
BENCHMARK(BusyObjects)->Arg(2000)->Unit(benchmark::kMicrosecond);

// Goal: what has nothing to do costs nothing.
void IdleObjects(benchmark::State& state) {
    Runtime runtime({Clock::Source::Hand, {}});
    for (int i = 0; i < state.range(0); ++i) runtime.world.Create("Object").Add<Idler>();
    runtime.RunFor(0.1);
    for (auto _ : state) runtime.RunFrame();
}
// The run with 0 objects is the bare frame; what 10,000 add to it is the cost of idleness.
BENCHMARK(IdleObjects)->Arg(0)->Arg(10000);

// Goal: under 100 ns a step.
void RoutineSteps(benchmark::State& state) {
    Runtime runtime({Clock::Source::Hand, {}});
    auto& owner = runtime.world.Create("Owner").Add<Idler>();
    for (int i = 0; i < 1000; ++i) owner.Start(StepForEver());
    for (auto _ : state) runtime.RunFrame();
    // Each frame makes 1000 steps, so the goal of 100 ns is met at 10 million items a second.
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(RoutineSteps);

}  // namespace
}  // namespace Engine
