/*
 * Measures text in three stages: laying it out, drawing a finished layout, and drawing letters
 * with a Runtime that has just been made. The texts for SetText are short, long, wrapped and
 * Arabic, all at one width.
 */
#include <benchmark/benchmark.h>

#include "engine/frame/Runtime.h"
#include "engine/text/TextLayout.h"

namespace Engine {
namespace {

Runtime WithFonts() {
    // Both folders are fixed when this is compiled, so the content has to be built before the
    // benchmarks run.
    return Runtime({Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
}

// Goal: a few microseconds for 20 letters.
void SetText(benchmark::State& state, const char* text, float width) {
    Runtime runtime = WithFonts();
    const TextStyle style;
    // Keeps the compiler from dropping a layout that nobody uses.
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout(text, style, {0, 0, width, 200}));
}
BENCHMARK_CAPTURE(SetText, counter, "12:34", 500);
BENCHMARK_CAPTURE(SetText, twentyLetters, "Collect 1,250 coins!", 500);
BENCHMARK_CAPTURE(SetText, wrapped, "Do you want to leave the level? You will lose a life.", 500);
BENCHMARK_CAPTURE(SetText, arabic, "مرحبا بكم في المستوى 125", 500);

void DrawText(benchmark::State& state) {
    Runtime runtime = WithFonts();
    TextStyle style;
    style.edge = Color{0, 0, 0};
    // Made once outside the loop, so only the drawing is timed.
    const TextLayout layout("Collect 1,250 coins!", style, {0, 0, 500, 200});
    DrawList list;
    for (auto _ : state) {
        list.Begin({1080, 1920});
        layout.Draw(list, {});
    }
}
BENCHMARK(DrawText);

// Goal: a dialog's letters appear without a hitch.
void DrawNewLetters(benchmark::State& state) {
    DrawList list;
    for (auto _ : state) {
        // A new Runtime in each pass means no letters are left from the last one; making it is
        // timed as well.
        Runtime runtime = WithFonts();
        list.Begin({1080, 1920});
        TextLayout("abcdefghijklmnopqrstuvwxyz", {}, {0, 0, 1080, 200}).Draw(list, {});
    }
}
BENCHMARK(DrawNewLetters)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Engine
