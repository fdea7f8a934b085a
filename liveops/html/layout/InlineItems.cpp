/*
 * Flattens what a block holds into one list of words, gaps, box edges and pieces, and adds up how
 * wide such a list is at most and at least. CollectInlineItems walks the box tree in text order
 * with a Collector, whose two flags pass from item to item, so that gaps and breaks are judged
 * across the edges of boxes. WidthsOf then runs once over a finished list. The items hold plain
 * pointers, so boxes and words must outlive the list and stay where they are.
 */
#include "liveops/html/layout/InlineItems.h"

#include <algorithm>
#include <utility>

#include "liveops/html/css/CssValueParser.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/BoxKinds.h"
#include "liveops/html/layout/ContentWidths.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using Kind = InlineItem::Kind;

class Collector {
public:
    // Without a width the collector only measures. The member width is then 0, and isMeasuring
    // tells this apart from a room that really is 0 wide.
    Collector(std::optional<double> width, RGraphics& graphics)
        : width(width.value_or(0)),
          isMeasuring(!width),
          graphics(graphics) {}

    void AddContent(CssBox& box) {
        box.MeasureWordSpacing(graphics);
        AddWords(box);
        for (const auto& child : box.Boxes()) AddBox(*child);
    }

    std::vector<InlineItem> items;

private:
    struct WhiteSpace {
        bool isKept, wraps;

        explicit WhiteSpace(const CssBox& box) {
            const std::string_view text = box.Get(CssProperty::WhiteSpace);
            isKept = text == "pre" || text == "pre-wrap";
            wraps = text != "pre" && text != "nowrap";
        }
    };

    void AddBox(CssBox& box) {
        const std::string_view display = box.Get(CssProperty::Display),
                               position = box.Get(CssProperty::Position);
        if (display == "none") return;
        // LineLayout::Finish appends to these, so what an earlier layout left has to go before the
        // lines are set.
        box.layout.rectangles.clear();
        if (box.IsBrElement()) return EndLine(&box, nullptr);
        box.SetContainingWidth(width);
        // Asked before the block test, so that a block taken out of the text doesn't end the line.
        // The flags stay as they are, and gaps on both sides of it still merge.
        if (position == "absolute" || position == "fixed") {
            items.push_back({Kind::Aside, false, &box});
        } else if (IsBlockLevel(box)) {
            // LineLayout stops at a block without reading its widths, so they are worked out for
            // measuring only.
            const ContentWidths widths = isMeasuring ? OuterWidthsOf(box, graphics) : ContentWidths{};
            items.push_back({Kind::Block, false, &box, nullptr, widths.most, widths.least});
            isAfterSpace = true;
            isAfterPicture = false;
        } else if (display != "inline") {
            const ContentWidths widths = WidthsOfPiece(box);
            items.push_back({Kind::Piece, MayBreakBeside(box), &box, nullptr, widths.most, widths.least});
            Follow(true);
        } else if (box.Tag() == nullptr) {
            AddContent(box);  // a text has no borders
        } else {
            // A picture that never came gets a border.
            if (box.IsImage()) box.MeasureWordsSize(graphics);
            items.push_back({Kind::Open, false, &box, nullptr,
                             box.ActualMarginLeft() + box.ActualBorderLeftWidth() + box.ActualPaddingLeft()});
            AddContent(box);
            items.push_back(
                {Kind::Close, false, &box, nullptr,
                 box.ActualMarginRight() + box.ActualBorderRightWidth() + box.ActualPaddingRight()});
        }
    }

    ContentWidths WidthsOfPiece(CssBox& box) {
        if (isMeasuring) return OuterWidthsOf(box, graphics);
        if (box.IsImage()) {
            // What its style says is known only here. One that never came gets a border.
            box.MeasureWordsSize(graphics);
            const double taken = box.FirstWord().rectangle.width + SidesOf(box);
            return {taken, taken};
        }
        const std::string_view own = box.Get(CssProperty::Width);
        if (!own.ends_with('%')) return OuterWidthsOf(box, graphics);
        // Most and least are both the share: a piece of 50% in a room of 300 asks for 150,
        // whatever it holds.
        const double share = CssValueParser::ParseLength(own, width, box);
        return {share, share};
    }

    void AddWords(CssBox& box) {
        const WhiteSpace whiteSpace(box);
        if (box.Words().empty()) {
            if (!whiteSpace.isKept && box.Text() && !box.Text()->IsEmpty()) AddSpace(box, whiteSpace);
            return;
        }
        box.MeasureWordsSize(graphics);
        for (CssRect& word : box.Words()) {
            const bool isFirst = &word == &box.Words().front();
            if (word.IsLineBreak()) {
                EndLine(&box, &word);
                continue;
            }
            // A kept run of spaces goes in with its own word and width and doesn't merge. A
            // collapsing gap right behind it still counts.
            if (whiteSpace.isKept && word.IsSpaces()) {
                items.push_back({Kind::Space, whiteSpace.wraps, &box, &word, word.rectangle.width});
                Follow(false);
                continue;
            }
            if (word.HasSpaceBefore()) AddSpace(box, whiteSpace);
            // Within a text words are only cut where a line may end. Between two boxes it goes on.
            const bool breaks = word.IsImage() ? MayBreakBeside(box)
                                : isFirst      ? isAfterPicture && whiteSpace.wraps
                                               : whiteSpace.wraps;
            // A picture that is a share of the room needs none of its own.
            const bool gives = word.IsImage() && (box.Get(CssProperty::Width).ends_with('%') ||
                                                  box.Get(CssProperty::MaxWidth).ends_with('%'));
            const double wordWidth = word.rectangle.width;
            items.push_back({Kind::Word, breaks, &box, &word, wordWidth, gives ? 0 : wordWidth});
            Follow(word.IsImage());
            if (word.HasSpaceAfter()) AddSpace(box, whiteSpace);
        }
    }

    // White space side by side is one gap, and none where a line begins.
    void AddSpace(CssBox& box, WhiteSpace whiteSpace) {
        // The flag is set at the very start, after a line end and after a block, which drops
        // leading space. Opening or closing a box leaves it alone, so a space before a box and
        // another at its start make one gap.
        if (isAfterSpace) return;
        items.push_back({Kind::Space, whiteSpace.wraps, &box, nullptr, box.ActualWordSpacing()});
        isAfterSpace = true;
        isAfterPicture = false;
    }

    void EndLine(CssBox* box, CssRect* word) {
        items.push_back({Kind::LineEnd, false, box, word});
        isAfterSpace = true;
        isAfterPicture = false;
    }

    void Follow(bool picture) {
        isAfterSpace = false;
        isAfterPicture = picture;
    }

    static bool MayBreakBeside(const CssBox& picture) {
        // Whether a line may end beside a picture or a piece is up to the text around it, not to
        // its own style.
        return picture.ParentBox() == nullptr || WhiteSpace(*picture.ParentBox()).wraps;
    }

    double width;
    bool isMeasuring;
    RGraphics& graphics;
    bool isAfterSpace = true, isAfterPicture = false;
};

}  // namespace

std::vector<InlineItem> CollectInlineItems(CssBox& block, std::optional<double> width, RGraphics& graphics) {
    Collector collector(width, graphics);
    collector.AddContent(block);
    // A plain return would copy the whole list, since a member of a local object isn't moved by
    // itself.
    return std::move(collector.items);
}

// The most comes from line, which a line end or a block resets; the least comes from unbroken,
// which starts again wherever a line may end. Take words of 30 and 20 with a breaking gap of 5:
// line goes from 30 to 30 + 5 + 20 = 55, unbroken from 30 to -5 and then to -5 + 5 + 20 = 20. So
// most is 55 and least is 30.
ContentWidths WidthsOf(const std::vector<InlineItem>& items, double indent) {
    ContentWidths widths;
    double line = indent, unbroken = indent, gap = 0;  // the gap counts once something follows it
    double opened = 0;  // by the boxes that begin right here, and go to the next line with what follows
    bool isBegun = false;
    for (const InlineItem& item : items) {
        const double before = std::exchange(opened, item.kind == Kind::Open ? opened + item.width : 0);
        switch (item.kind) {
            case Kind::Aside: break;
            case Kind::LineEnd: line = unbroken = gap = 0; break;
            case Kind::Block:
                widths.most = std::max(widths.most, item.width);
                widths.least = std::max(widths.least, item.leastWidth);
                line = unbroken = gap = 0;
                break;
            case Kind::Space:
                gap += item.width;
                // The gap is taken off in advance, because the next word adds it again and a gap
                // where a line ends needs no room.
                if (item.breaks) unbroken = -gap;
                break;
            case Kind::Open:
            case Kind::Close:
                line += item.width;
                unbroken += item.width;
                break;
            default:
                // Restarts the run with the edges of boxes opened just before this word. The first
                // word is left out, or the indent would be lost.
                if (item.breaks && isBegun) unbroken = before - gap;
                isBegun = true;
                line += gap + item.width;
                unbroken += gap + item.leastWidth;
                gap = 0;
        }
        widths.most = std::max(widths.most, line);
        widths.least = std::max(widths.least, unbroken);
    }
    return widths;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
