/*
 * Measures one physics step while a pusher moves in and out under a heap of discs. Walls and discs
 * are set up before the timed loop, and the discs get time to fall as they are added.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Random.h"
#include "engine/physics/Physics.h"

namespace Engine {
namespace {

// Goal: a step with 150 discs in a heap, pushed to and fro, in under 0.5 ms.
void PushedHeap(benchmark::State& state) {
    const auto world = PhysicsWorld::Make({});
    // Owns the walls and discs; declared after the world, so they are destroyed before it.
    std::vector<std::unique_ptr<PhysicsBody>> bodies;
    const auto wall = [&](Vec3 from, Vec3 to) { bodies.push_back(world->Add(PhysicsWorld::Box{from, to})); };
    wall({-0.75f, -0.3f, -0.8f}, {0.75f, 0, 2});
    wall({-1, 0, -1}, {-0.75f, 2, 2});
    wall({0.75f, 0, -1}, {1, 2, 2});
    wall({-1, 0, -1}, {1, 2, -0.8f});
    wall({-1, 0.152f, 1.26f}, {1, 2, 1.5f});
    // Half of them lie on it.
    const auto pusher =
        world->Add(PhysicsWorld::Box{{-0.75f, 0, 0}, {0.75f, 0.15f, 1.6f}, {}, true}, {0, 0, 0.5f});
    constexpr float step = 0.02f;
    // A fixed seed gives the same heap in each run.
    Random dice(1);
    for (int i = 0; i < state.range(0); ++i) {
        const Vec3 place{dice.Float(-0.6f, 0.6f), 0.5f, dice.Float(-0.6f, 1.1f)};
        bodies.push_back(world->Add(PhysicsWorld::Disc{0.104f, 0.04f, 0.03f}, place, {}));
        // Lets 0.1 s pass before the next disc drops.
        for (int j = 0; j < 5; ++j) world->Step(step);
    }
    float place = 0.5f, speed = -0.25f;
    for (auto _ : state) {
        // Moves 0.005 a step, so the way from 0.5 to 0.2 takes about 60 steps.
        place += speed * step;
        if (place < 0.2f || place > 0.5f) speed = -speed;
        pusher->MoveTo({0, 0, place});
        world->Step(step);
    }
}
BENCHMARK(PushedHeap)->Arg(90)->Arg(150)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
