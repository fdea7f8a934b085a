/*
 * Turns the items of a block into lines: finds where a line ends, where it starts and how far its
 * gaps stretch, then walks it from left to right. Run drives this and hands the blocks in between
 * to the stack. Final heights wait for Finish, because the baseline isn't known until the whole
 * line has been held in levels. The list of open boxes lives on from line to line, while levels,
 * placed and covered start afresh in Set.
 */
#include "liveops/html/layout/LineLayout.h"

#include <algorithm>
#include <utility>

#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/BlockStack.h"
#include "liveops/html/layout/BoxLayout.h"
#include "liveops/html/layout/ContentWidths.h"
#include "liveops/html/layout/PageBreaks.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using Kind = InlineItem::Kind;

// Widths are sums of many letters; a line isn't full for a rounding error.
constexpr double tolerance = 0.01;

bool IsRightToLeft(const CssBox& box) { return box.Get(CssProperty::Direction) == "rtl"; }

// Searches from the end, because the last line counts. The result is in the same coordinates as
// top, and 0 means that no line was found.
double LastBaselineOf(const CssBox& box) {
    if (!box.layout.lineBoxes.lines.empty()) return box.layout.lineBoxes.lines.back().baseline;
    for (auto child = box.Boxes().rbegin(); child != box.Boxes().rend(); ++child) {
        if (const double baseline = LastBaselineOf(**child); baseline != 0) return baseline;
    }
    return 0;
}

}  // namespace

LineLayout::LineLayout(CssBox& block, BlockStack& stack, RGraphics& graphics)
    : block(block),
      stack(stack),
      graphics(graphics),
      left(block.ClientLeft()),
      width(block.AvailableWidth()),
      isRightToLeft(IsRightToLeft(block)),
      items(CollectInlineItems(block, width, graphics)) {
    // The lines keep spans into this vector, so it must not move its storage while Finish adds to
    // it. Finish adds the word of an item once, so this much room is enough.
    block.layout.lineBoxes.words.reserve(
        std::ranges::count_if(items, [](const InlineItem& item) { return item.word != nullptr; }));
}

void LineLayout::Run() {
    double indent = block.ActualTextIndent();
    for (std::size_t first = 0; first < items.size();) {
        if (items[first].kind == Kind::Block) {
            stack.Add(*items[first++].box);
            indent = 0;
            continue;
        }
        // The end always lies beyond first, or this loop would hang: a block at first is taken
        // above, and a break counts only behind it.
        const std::size_t end = EndOfLine(first, width - indent);
        Set(LineFrom(first, end, indent));
        first = end;
        indent = 0;
    }
}

// The last place before the edge where a line may end. What has none goes beyond the edge.
std::size_t LineLayout::EndOfLine(std::size_t first, double room) const {
    // In a room of 100, with words of 40 and gaps of 5, the second word ends at 85 and the third
    // would end at 130. By then lastBreak is 4, the third word itself, so the line takes items 0
    // to 3.
    double x = 0;
    std::size_t lastBreak = first;
    bool holdsSomething = false;
    for (std::size_t i = first; i < items.size(); ++i) {
        const InlineItem& item = items[i];
        if (item.kind == Kind::LineEnd) return i + 1;
        if (item.kind == Kind::Block) return i;
        if (item.kind == Kind::Word || item.kind == Kind::Piece) {
            if (item.breaks && holdsSomething) {
                // Boxes that open right before the word go to the next line with it. The walk back
                // stops in time, because something stands on this line already.
                lastBreak = i;
                while (items[lastBreak - 1].kind == Kind::Open) --lastBreak;
            }
            if (x + WidthOf(item) > room + tolerance && lastBreak > first) return lastBreak;
            holdsSomething = true;
        }
        x += WidthOf(item);
        if (item.kind == Kind::Space) {
            holdsSomething = holdsSomething || item.word != nullptr;
            if (!item.breaks || !holdsSomething) continue;
            lastBreak = i + 1;
            while (lastBreak < items.size() && items[lastBreak].kind == Kind::Close) ++lastBreak;
        }
    }
    return items.size();
}

LineLayout::Line LineLayout::LineFrom(std::size_t first, std::size_t end, double indent) {
    Line line{first, end, indent};
    line.isLast =
        end == items.size() || items[end].kind == Kind::Block || items[end - 1].kind == Kind::LineEnd;
    // Walks back from the end and sets collapsed gaps to 0 until it meets something. This changes
    // the items themselves, so StartOf and Set see the same widths and stretch no gap there.
    for (std::size_t i = end; i > first && !line.holdsSomething; --i) {
        InlineItem& item = items[i - 1];
        if (item.IsVanishingSpace()) item.width = 0;
        line.holdsSomething = item.word != nullptr || item.kind == Kind::Piece || item.kind == Kind::LineEnd;
    }
    return line;
}

LineLayout::Start LineLayout::StartOf(const Line& line) const {
    double taken = 0, hanging = 0;
    int gaps = 0;
    for (std::size_t i = line.first; i < line.end; ++i) {
        const InlineItem& item = items[i];
        taken += WidthOf(item);
        // White space that the page wants kept may stick out at the end.
        hanging = item.kind == Kind::Space && item.word != nullptr ? hanging + item.width : 0;
        if (item.IsVanishingSpace() && item.width > 0) ++gaps;
    }
    // With a width of 200 and 150 taken, 50 is free: centred text starts at 25, right-aligned text
    // at 50, and two gaps of a justified line grow by 25 each.
    const double start = left + line.indent, free = width - line.indent - taken + hanging;
    const std::string_view align = block.Get(CssProperty::TextAlign);
    if (free <= 0) return {start};
    if (align == "center") return {start + free / 2};
    if (align == "justify" && !line.isLast && gaps > 0) return {start, free / gaps};
    if (align == "right" || (isRightToLeft && align != "left")) return {start + free};
    return {start};
}

void LineLayout::Set(const Line& line) {
    const Start start = StartOf(line);
    // Has to be known before the walk, which lays out pieces at this height. Only a line that
    // holds something begins one on the stack, and only such a line ends one in Finish.
    top = line.holdsSomething ? stack.BeginLine() : stack.Bottom();
    // Drops the groups that the old levels point into, which is why boxes still open are placed
    // anew, from the outside in.
    levels.Begin(block);
    placed.clear();
    covered.clear();
    // Boxes that began on an earlier line go on here.
    for (const OpenBox& box : std::exchange(open, {})) Open(*box.box, start.left);
    double x = start.left;
    for (std::size_t i = line.first; i < line.end; ++i) {
        const InlineItem& item = items[i];
        switch (item.kind) {
            case Kind::Open: Open(*item.box, x + item.box->ActualMarginLeft()); break;
            case Kind::Close: Close(x + item.width - item.box->ActualMarginRight()); break;
            case Kind::Space:
                if (item.word != nullptr) PlaceWord(item, x);
                if (item.IsVanishingSpace() && item.width > 0) x += start.stretch;
                break;
            case Kind::Word: PlaceWord(item, x); break;
            case Kind::Piece: PlacePiece(item, x); break;
            case Kind::LineEnd:
                if (item.word != nullptr) PlaceWord(item, x);
                break;
            case Kind::Block: break;  // never on a line
            case Kind::Aside:
                PerformLayoutAsPiece(*item.box, {x, top}, width, OuterWidthsOf(*item.box, graphics).In(width),
                                     graphics);
                break;
        }
        x += WidthOf(item);
    }
    // These boxes go on in the next line and cover this one to its end. They must be listed before
    // Mirror, which turns them too.
    for (const OpenBox& box : open) covered.push_back({box.box, box.level, box.left, x});
    if (isRightToLeft) Mirror(0, 0, start.left, x);
    Finish(line, start.left, x);
}

void LineLayout::Open(CssBox& box, double boxLeft) {
    Level level;
    if (box.IsImage()) {
        const double height =
            box.FirstWord().rectangle.height + box.ActualMarginTop() + box.ActualMarginBottom();
        level = levels.Place(box, CurrentBox(), CurrentLevel(), {height, 0});
    } else {
        const LineLevels::Reach reach = LineLevels::ReachOfText(box);
        // Asked before the box is pushed; afterwards the current box and level would be its own.
        level = levels.Place(box, CurrentBox(), CurrentLevel(), reach);
        levels.Hold(level, reach);
    }
    open.push_back({&box, level, boxLeft, placed.size(), covered.size()});
}

void LineLayout::Close(double boxRight) {
    const OpenBox box = open.back();
    open.pop_back();
    covered.push_back({box.box, box.level, box.left, boxRight});
    // The box is popped by now, so CurrentBox is the one around it. One right-to-left box inside
    // another isn't turned twice, and in a right-to-left block Set turns the whole line.
    if (!isRightToLeft && IsRightToLeft(*box.box) && !IsRightToLeft(CurrentBox())) {
        Mirror(box.firstPlaced, box.firstCovered, box.left, boxRight);
    }
}

void LineLayout::PlaceWord(const InlineItem& item, double x) {
    const RRect& size = item.word->rectangle;
    double above = item.box->ActualFont().Ascent();
    if (item.word->IsImage()) {
        // A picture 40 high with a lower margin of 5 begins 45 above the baseline, and its lower
        // edge stays 5 above it.
        above = size.height + item.box->ActualMarginBottom();
        levels.Hold(CurrentLevel(), {above + item.box->ActualMarginTop(), 0});
    }
    placed.push_back({&item, CurrentLevel(), x, item.word->IsLineBreak() ? 0 : size.width, above});
}

// Its last line stands on the line's baseline; one without lines stands there itself.
void LineLayout::PlacePiece(const InlineItem& item, double x) {
    CssBox& box = *item.box;
    const double pieceWidth = WidthOf(item);
    // Laid out at the line's top first, to learn its height; Finish moves it to its baseline. With
    // top at 100, the end at 160 and the last baseline at 150, 50 lies above and 10 below. Without
    // lines, all 60 lies above.
    PerformLayoutAsPiece(box, {x, top}, width, pieceWidth, graphics);
    const double height = box.ActualBottom() + box.ActualMarginBottom() - top;
    const double lastBaseline = LastBaselineOf(box);
    const double above = lastBaseline > 0 ? lastBaseline - top : height;
    const LineLevels::Reach reach{above, height - above};
    const Level level = levels.Place(box, CurrentBox(), CurrentLevel(), reach);
    levels.Hold(level, reach);
    placed.push_back({&item, level, x, pieceWidth, above});
}

void LineLayout::Mirror(std::size_t firstPlaced, std::size_t firstCovered, double from, double to) {
    for (std::size_t i = firstPlaced; i < placed.size(); ++i) {
        // Between 100 and 200, a word at 110 that is 30 wide goes to 300 - 110 - 30 = 160: still
        // 10 from the edge, but from the other one.
        placed[i].left = from + to - placed[i].left - placed[i].width;
    }
    for (std::size_t i = firstCovered; i < covered.size(); ++i) {
        const double right = from + to - covered[i].left;
        covered[i].left = from + to - covered[i].right;
        covered[i].right = right;
    }
}

void LineLayout::Finish(const Line& line, double lineLeft, double lineRight) {
    levels.Finish();
    const double height = line.holdsSomething ? levels.Height() : 0;
    // The line may be moved here. Words are simply set from the new top, but pieces already lie at
    // the old one and are shifted from there.
    const double unbrokenTop = std::exchange(top, KeepOnPage(block, top, height));
    CssLineBoxes& lineBoxes = block.layout.lineBoxes;
    const std::size_t firstWord = lineBoxes.words.size();
    for (const Placed& thing : placed) {
        const double y = top + levels.Baseline(thing.level) - thing.above;
        if (thing.item->word == nullptr) {
            CssBox& piece = *thing.item->box;
            OffsetBox(piece, thing.left + piece.ActualMarginLeft() - piece.Location().x, y - unbrokenTop);
            continue;
        }
        CssRect& word = *thing.item->word;
        word.rectangle.x = thing.left;
        word.rectangle.y = y;
        lineBoxes.words.push_back(&word);
    }
    // Comes after the words, because AreaOf reads where a picture lies from its word.
    for (const Covered& area : covered) {
        // What only ends here, on a line without words, has been seen already.
        if (line.holdsSomething || area.box->layout.rectangles.empty()) {
            area.box->layout.rectangles.push_back(AreaOf(area));
        }
    }
    if (!line.holdsSomething) return;
    lineBoxes.lines.push_back({std::span(lineBoxes.words).subspan(firstWord),
                               {lineLeft, top, lineRight - lineLeft, height},
                               top + levels.Baseline({})});
    stack.EndLine(top + height);
}

RRect LineLayout::AreaOf(const Covered& area) const {
    const CssBox& box = *area.box;
    if (box.IsImage()) {
        const RRect& picture = box.Words().front().rectangle;
        return {area.left, picture.y, area.right - area.left, picture.height};
    }
    // Follows the font, not the line height. With an ascent of 12, a font height of 16, and
    // padding of 2 and a border of 1 above and below, the area begins 15 above the baseline and is
    // 22 high.
    const double above = box.ActualFont().Ascent() + box.ActualPaddingTop() + box.ActualBorderTopWidth();
    const double height = box.ActualFont().Height() + box.ActualPaddingTop() + box.ActualBorderTopWidth() +
                          box.ActualPaddingBottom() + box.ActualBorderBottomWidth();
    return {area.left, top + levels.Baseline(area.level) - above, area.right - area.left, height};
}

// EndOfLine, StartOf and Set all measure with this, so a line is placed with the widths it was
// chosen by. A piece is fitted to the whole width, not to what the line has left.
double LineLayout::WidthOf(const InlineItem& item) const {
    return item.kind == Kind::Piece ? ContentWidths{item.leastWidth, item.width}.In(width) : item.width;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
