#include <benchmark/benchmark.h>

#include "engine/frame/Runtime.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"

namespace Engine {
namespace {

// A screen of rows with a picture and five boxes each: 600 elements in all, as many as the busiest dialogs
// have.
struct Busy {
    Busy() {
        Sprite picture;
        picture.size = {80, 80};
        picture.trimmed = {0, 0, 80, 80};
        picture.texture = {0, 0, 1, 1};
        runtime.sprites.Put("picture", picture);
        SceneObject& canvas = runtime.world.Create("Canvas");
        canvas.Add<Canvas>();
        SceneObject& column = canvas.AddChild("Column");
        column.Add<VerticalGroup>();
        column.Add<UiRect>().Fill();
        for (int row = 0; row < 100; ++row) {
            SceneObject& line = column.AddChild("Row");
            line.Add<HorizontalGroup>();
            line.Add<Image>().SetSprite("picture");
            for (int i = 0; i < 5; ++i) {
                auto& box = line.AddChild("Box").Add<Image>();
                box.SetSprite("picture");
                box.GetRect().SetSize({50, 16});
                last = &box.GetRect();
            }
        }
        runtime.RunFor(0.1);
    }

    Runtime runtime{{Clock::Source::Hand, {}}};
    UiRect* last = nullptr;
};

// Goal: no more than a frame without any interface.
void UiIdle(benchmark::State& state) {
    Busy busy;
    for (auto _ : state) busy.runtime.RunFrame();
}
BENCHMARK(UiIdle)->Unit(benchmark::kMicrosecond);

// Goal: under 0.2 ms.
void UiDraw(benchmark::State& state) {
    Busy busy;
    DrawList list;
    for (auto _ : state) {
        list.Begin(busy.runtime.screen.Size());
        busy.runtime.stage.Draw(list);
    }
}
BENCHMARK(UiDraw)->Unit(benchmark::kMicrosecond);

// One element of a column has changed: the column is placed anew, the other rows' insides are left alone.
void UiLayoutOfOneChange(benchmark::State& state) {
    Busy busy;
    float height = 16;
    for (auto _ : state) {
        busy.last->SetHeight(height = 33 - height);
        busy.runtime.uiLayout.Refresh();
    }
}
BENCHMARK(UiLayoutOfOneChange)->Unit(benchmark::kMicrosecond);

void UiTouch(benchmark::State& state) {
    Busy busy;
    for (auto _ : state) benchmark::DoNotOptimize(busy.runtime.interface.ObjectAt({540, 960}));
}
BENCHMARK(UiTouch)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
