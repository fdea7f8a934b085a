/*
 * Times the whole way of an HTML page through the container, from its text to recorded painting.
 * Small builders each make a page of about a wanted size that strains one thing, such as depth,
 * tables, line breaking or floats. ShowPage builds the text once and then gives it to a fresh
 * container in each pass, while adapter and recorder stay. Two sizes, one double the other, show
 * how the time grows.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "liveops/html/container/HtmlContainerInt.h"
#include "tests/support/PageRecorder.h"

namespace {

using namespace Tests::Html;

constexpr std::string_view sentence =
    "The wheel turns slowly over the lake, and from its highest cabin one sees the whole park, the tents, "
    "the "
    "ponies and the long queue before the ghost train. ";

// Adds whole pieces until the size is reached, so the text may be longer by less than one piece:
// "word " up to 12 gives 15 characters. The piece must not be empty, or the loop would never end.
std::string Repeat(std::string_view piece, std::size_t size) {
    std::string text;
    text.reserve(size + piece.size());
    while (text.size() < size) text += piece;
    return text;
}

// What a long page is made of.
std::string Article(std::size_t size) {
    const std::string text(sentence);
    return Repeat(
        "<h2>Around the park</h2><p>" + text + "<b>Today only:</b> " + text +
            "<a href=\"#more\">Read on</a></p><ul><li>One ride</li><li>" + text +
            "</li><li>Three <i>rides</i></li></ul><table border=\"1\"><tr><th>Ride</th><th>Height"
            "</th><th>Tickets</th></tr><tr><td>Wheel</td><td>40 m</td><td>3</td></tr><tr><td>Train</td>"
            "<td>2 m</td><td>1</td></tr></table>",
        size);
}

// Each nest closes its 60 levels before the next begins, so a larger page has more nests and not
// deeper ones. One nest is 960 characters, which makes 105 of them for 100,000.
std::string DeepNesting(std::size_t size) {
    std::string nest;
    for (int i = 0; i < 60; ++i) nest += "<div>deep ";
    for (int i = 0; i < 60; ++i) nest += "</div>";
    return Repeat(nest, size);
}
std::string DeepTables(std::size_t size) {
    std::string nest;
    for (int i = 0; i < 20; ++i) nest += "<table><tr><td>deep ";
    for (int i = 0; i < 20; ++i) nest += "</td></tr></table>";
    return Repeat(nest, size);
}
// One word without a place to break, as long as the page.
std::string LongWords(std::size_t size) { return "<p>" + std::string(size, 'w') + "</p>"; }
std::string LongLine(std::size_t size) {
    return "<p style=\"white-space: nowrap\">" + Repeat("word ", size) + "</p>";
}
// No space stands between the elements, so the letters run on as one word made of many pieces.
std::string Unbreakable(std::size_t size) { return "<p>" + Repeat("<b>a</b><i>b</i>", size) + "</p>"; }
// The cells are left open and all lie in one row: at 8 characters each, 100,000 make 12,500
// columns.
std::string WideTable(std::size_t size) { return "<table><tr>" + Repeat("<td>cell", size) + "</table>"; }
// A row takes 39 characters, so even 200,000 make only some 5,100 rows, and each rowspan reaches
// past the last one.
std::string SpannedTable(std::size_t size) {
    return "<table>" + Repeat("<tr><td rowspan=9999 colspan=999>x<td>y", size) + "</table>";
}
std::string ManySpans(std::size_t size) {
    return "<p>" + Repeat("<span style=\"float: left\">x</span> ", size);
}
std::string LongList(std::size_t size) { return "<ol>" + Repeat("<li>x", size) + "</ol>"; }
// Nothing is closed, so by the rules of HTML each box lies in the one before. Here the depth does
// grow with the size: 20,000 levels for 100,000 characters.
std::string EmptyBoxes(std::size_t size) { return Repeat("<div>", size); }

using Page = std::string (*)(std::size_t);

// Read, styled, laid out and painted, as a program does with a page that it hasn't seen before.
void ShowPage(benchmark::State& state, Page page) {
    // The argument counts thousands of characters, so 100 asks for 100,000.
    const std::string html = page(static_cast<std::size_t>(state.range(0)) * 1000);
    Tests::MeasuringAdapter adapter;
    Tests::PageRecorder surface;
    for (auto _ : state) {
        // The recorder outlives the pass; without this the marks of all passes would pile up.
        surface.Clear();
        HtmlContainerInt container(adapter, {600, 900});
        container.maxSize = {600, 0};
        container.SetPageSize({600, 1e9});
        container.SetHtml(html);
        container.PerformLayout(surface);
        container.PerformPaint(surface);
        benchmark::DoNotOptimize(surface.marks.data());
    }
    // The real length, as the builders add their own tags and finish the last piece.
    state.SetLabel(std::to_string(html.size() / 1000) + " kB");
}

// The name serves twice, as the label of the case and as the function that builds its page.
#define PAGE(name)                          \
    BENCHMARK_CAPTURE(ShowPage, name, name) \
        ->Arg(100)                          \
        ->Arg(200)                          \
        ->MinWarmUpTime(0.2)                \
        ->Unit(benchmark::kMillisecond)
PAGE(Article);
PAGE(DeepNesting);
PAGE(DeepTables);
PAGE(LongWords);
PAGE(LongLine);
PAGE(Unbreakable);
PAGE(WideTable);
PAGE(SpannedTable);
PAGE(ManySpans);
PAGE(LongList);
PAGE(EmptyBoxes);

}  // namespace
