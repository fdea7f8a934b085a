#include <benchmark/benchmark.h>

#include <string>

#include "liveops/html/dom/DomParser.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

std::string Repeat(std::string_view part, std::int64_t size) {
    std::string text;
    while (static_cast<std::int64_t>(text.size()) < size) text += part;
    return text;
}

// Headings, paragraphs, lists and tables, as people write them.
std::string UsualPage(std::int64_t size) {
    return "<style>body { font-family: Main; font-size: 18px } .n { text-align: right } td { padding: 6px 0 }"
           ".card p b { color: #c30 } h2 { margin: 30px 0 12px }</style><body>" +
           Repeat(
               "<h2>A day in the park</h2><div class='card'><p>The gates open at nine. Come early, for the "
               "<b>first ride</b> of every day is free &amp; quick.</p></div><ul><li>Wheel</li><li>Boat trip "
               "around the lake</li></ul><table width='100%'><tr><td>Coins</td><td class='n'>5000</td></tr>"
               "<tr><td>Free rides</td><td class='n'>2 hours</td></tr></table>\n",
               size);
}

// Goal: a page of 100 kB gets its boxes and their style in under 8 ms, and one of twice the size in twice the
// time.
void StyledPages(benchmark::State& state) {
    const std::string page = UsualPage(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(GenerateCssTree(page));
    state.SetComplexityN(state.range(0));
}
BENCHMARK(StyledPages)
    ->RangeMultiplier(2)
    ->Range(50'000, 400'000)
    ->Complexity()
    ->Unit(benchmark::kMillisecond);

// Pages made to keep a reader busy. Goal: none takes more than ten times the usual one.
void HostilePages(benchmark::State& state, const char* head, const char* part, const char* tail) {
    const std::string page = head + Repeat(part, state.range(0)) + tail;
    for (auto _ : state) benchmark::DoNotOptimize(GenerateCssTree(page));
    state.SetComplexityN(state.range(0));
}
#define HOSTILE(name, ...)                             \
    BENCHMARK_CAPTURE(HostilePages, name, __VA_ARGS__) \
        ->RangeMultiplier(2)                           \
        ->Range(100'000, 400'000)                      \
        ->Complexity()                                 \
        ->Unit(benchmark::kMillisecond)
HOSTILE(OpenSigns, "", "<a", "");
HOSTILE(OpenComments, "", "<!--", ">");
HOSTILE(DeepElements, "", "<b>", "");
HOSTILE(WrongClosings, "<b><b><b>", "</i>", "");
HOSTILE(Attributes, "<p ", "a1 ", ">");
HOSTILE(References, "", "&#1&", "");
HOSTILE(OneLongWord, "", "x", "");
HOSTILE(OpenAddresses, "<style>", "url(", "");
HOSTILE(OpenBlocks, "<style>", "@x{", "");
HOSTILE(SameSelectors, "<style>", "b,", "{top:1px}</style>");
HOSTILE(Classes, "<b class='", "a b ", "'><p><p><p>");
#undef HOSTILE

// As many rules as elements, and each rule concerns each element.
void RulesForAll(benchmark::State& state) {
    std::string page = "<style>";
    for (int i = 0; static_cast<std::int64_t>(page.size()) < state.range(0) / 2; ++i) {
        page += "b" + std::string(i % 2 == 0 ? ">" : " ") + "p.a" + std::to_string(i) + " i{top:1px}";
    }
    page += "</style><b><p class='a1 a2 a3'>" + Repeat("<i></i>", state.range(0) / 2);
    for (auto _ : state) benchmark::DoNotOptimize(GenerateCssTree(page));
    state.SetComplexityN(state.range(0));
}
BENCHMARK(RulesForAll)
    ->RangeMultiplier(2)
    ->Range(50'000, 400'000)
    ->Complexity()
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
