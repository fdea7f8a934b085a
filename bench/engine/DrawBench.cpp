/*
 * Measures how long moving sprites take to become a draw list, without running whole frames. The
 * scene is built once, outside the timed loop; each pass then moves the objects and lets the stage
 * draw them.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/SpriteRenderer.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

// Goal: 10,000 moving sprites made ready for drawing in under 2 ms.
void MovingSprites(benchmark::State& state) {
    Runtime runtime({Clock::Source::Hand, {}});
    Journal::Instance().SetEcho(false);
    Sprite square;
    square.size = {10, 10};
    square.trimmed = {0, 0, 10, 10};
    std::vector<SceneObject*> objects;
    for (int i = 0; i < state.range(0); ++i) {
        runtime.sprites.Put("square" + std::to_string(i % 100), square);
        SceneObject& object = *objects.emplace_back(&runtime.world.Create("Object"));
        auto& picture = object.Add<SpriteRenderer>();
        // The objects share 100 sprites and 7 orders: number 207 gets square7 and order 4.
        picture.sprite = "square" + std::to_string(i % 100);
        picture.order = i % 7;
    }
    DrawList list;
    float place = 0;
    for (auto _ : state) {
        // Climbs in steps of 0.01 and starts again past 0.5, so the objects move in each pass.
        place = place > 0.5f ? 0 : place + 0.01f;
        for (std::size_t i = 0; i < objects.size(); ++i)
            objects[i]->SetLocalPosition({place + float(i % 10) - 5, float(i % 9)});
        list.Begin({1080, 1920});
        runtime.stage.Draw(list);
    }
    // Four corners a sprite: 10,000 objects must give 40,000 vertices.
    if (list.Vertices().size() != objects.size() * 4) state.SkipWithError("Not all were drawn");
}
BENCHMARK(MovingSprites)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
