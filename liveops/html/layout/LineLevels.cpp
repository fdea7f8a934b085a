/*
 * Works out how far the things on a line reach above and below its baseline, and from that the
 * line's height. Begin starts a line with the block's own font, Place turns a vertical alignment
 * into a level, and Hold widens the reach of that level's group. Finish comes last and gives the
 * groups their baselines.
 */
#include "liveops/html/layout/LineLevels.h"

#include <algorithm>
#include <string_view>

#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Small letters are about half as high as the font is large.
constexpr double smallLetter = 0.5;
constexpr double pixelsPerPoint = 4.0 / 3;

double EmOf(const CssBox& box) { return box.ActualFont().Size() * pixelsPerPoint; }

LineLevels::Reach ReachOfLetters(const CssBox& box) {
    const RFont& font = box.ActualFont();
    return {font.Ascent(), font.Height() - font.Ascent()};
}

}  // namespace

LineLevels::Reach LineLevels::ReachOfText(const CssBox& box) {
    Reach reach = ReachOfLetters(box);
    // A line height of 20 around letters that reach 12 up and 4 down adds 2 on both sides, which
    // makes 14 and 6.
    const double room = (box.ActualLineHeight() - reach.above - reach.below) / 2;
    if (room > 0) {
        reach.above += room;
        reach.below += room;
    }
    return reach;
}

void LineLevels::Begin(const CssBox& block) {
    groups.assign(1, {});
    Hold({}, ReachOfText(block));
}

LineLevels::Level LineLevels::Place(const CssBox& box, const CssBox& around, Level levelAround, Reach reach) {
    const std::string_view align = box.Get(CssProperty::VerticalAlign);
    if (align.empty() || align == "baseline" || align == "inherit") return levelAround;
    if (align == "top" || align == "bottom") {
        // Gets a group of its own, whose baseline is only known after Finish.
        groups.push_back({align == "top" ? Edge::Top : Edge::Bottom});
        return {groups.size() - 1, 0};
    }
    const Reach letters = ReachOfLetters(around);
    Level level = levelAround;
    if (align == "sub") level.shift += EmOf(around) / 5 + 1;
    if (align == "super") level.shift -= EmOf(around) / 3 + 1;
    // Shifts count downwards. A picture 40 high beside text with an em of 16 goes down by (40 - 0
    // - 8) / 2 = 16, so its middle lies 4 above the baseline.
    if (align == "middle") level.shift += (reach.above - reach.below - EmOf(around) * smallLetter) / 2;
    if (align == "text-top") level.shift += reach.above - letters.above;
    if (align == "text-bottom") level.shift += letters.below - reach.below;
    return level;
}

void LineLevels::Hold(Level level, Reach reach) {
    Reach& all = groups[level.group].reach;
    all.above = std::max(all.above, reach.above - level.shift);
    all.below = std::max(all.below, reach.below + level.shift);
}

// What stands on the baseline makes the line; what sticks to an edge and is higher pushes the other edge out.
void LineLevels::Finish() {
    // If this reaches 14 up and 6 down, a bottom group 30 high adds the missing 10 above, and the
    // baseline lies at 24.
    Reach line = groups.front().reach;
    for (const Group& group : groups) {
        const double missing = group.reach.above + group.reach.below - line.above - line.below;
        if (missing <= 0) continue;
        (group.edge == Edge::Bottom ? line.above : line.below) += missing;
    }
    height = line.above + line.below;
    for (Group& group : groups) {
        group.baseline = group.edge == Edge::Top      ? group.reach.above
                         : group.edge == Edge::Bottom ? height - group.reach.below
                                                      : line.above;
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
