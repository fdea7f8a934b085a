#pragma once

#include <cstddef>
#include <vector>

#include "liveops/html/layout/InlineItems.h"
#include "liveops/html/layout/LineLevels.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class BlockStack;

// Sets the text of a block: finds where each line ends, then gives everything on it its place.
class LineLayout {
public:
    // The lines go on the stack, between the boxes that interrupt the text.
    LineLayout(CssBox& block, BlockStack& stack, RGraphics& graphics);

    void Run();

private:
    using Level = LineLevels::Level;

    // A box that is open where the line has got to.
    struct OpenBox {
        CssBox* box;
        Level level;
        double left;                            // of what it covers on this line
        std::size_t firstPlaced, firstCovered;  // what lies within it
    };
    // A word, or a box with its own lines.
    struct Placed {
        const InlineItem* item;
        Level level;
        double left, width;
        double above;  // from its upper edge to its baseline
    };
    // What a box covers on the line.
    struct Covered {
        CssBox* box;
        Level level;
        double left, right;
    };
    struct Line {
        std::size_t first, end;
        double indent = 0;
        bool isLast = false;          // or ends where the text says so
        bool holdsSomething = false;  // that can be seen, and not only ends of boxes
    };
    // Where a line begins, and how much wider its gaps are than they want to be.
    struct Start {
        double left, stretch = 0;
    };

    // Where the line ends that begins with `first`.
    std::size_t EndOfLine(std::size_t first, double room) const;
    // White space at its end leaves no gap.
    Line LineFrom(std::size_t first, std::size_t end, double indent);
    Start StartOf(const Line& line) const;
    void Set(const Line& line);
    void Finish(const Line& line, double lineLeft, double lineRight);

    void Open(CssBox& box, double boxLeft);
    void Close(double boxRight);
    void PlaceWord(const InlineItem& item, double x);
    void PlacePiece(const InlineItem& item, double x);
    // What is read from right to left.
    void Mirror(std::size_t firstPlaced, std::size_t firstCovered, double from, double to);
    RRect AreaOf(const Covered& area) const;

    double WidthOf(const InlineItem& item) const;
    Level CurrentLevel() const { return open.empty() ? Level{} : open.back().level; }
    const CssBox& CurrentBox() const { return open.empty() ? block : *open.back().box; }

    CssBox& block;
    BlockStack& stack;
    RGraphics& graphics;
    const double left, width;
    double top = 0;
    bool isRightToLeft;
    std::vector<InlineItem> items;

    std::vector<OpenBox> open;
    // Of the line at hand.
    LineLevels levels;
    std::vector<Placed> placed;
    std::vector<Covered> covered;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
