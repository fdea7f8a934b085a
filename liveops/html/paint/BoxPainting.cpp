/*
 * Paints a tree of boxes from the root down. Paint settles whether a box is seen and with what
 * offset and clip, and PaintImp draws its ground and borders, then its content, then its marker.
 * The content leads back to Paint for the children, so a box lies over the ground of the one
 * around it. The Painting goes down by reference and is copied only where a box changes the offset
 * or the decorations for what is within.
 */
#include <array>
#include <optional>
#include <string_view>

#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/paint/Background.h"
#include "liveops/html/paint/BordersDrawHandler.h"
#include "liveops/html/paint/Painting.h"
#include "liveops/html/paint/Words.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// What lies flat below, what was taken out of the text upon it, and what keeps its place on the screen above.
enum class Height { Flat, Absolute, Fixed };

Height HeightOf(const CssBox& box) {
    const std::string_view position = box.Get(CssProperty::Position);
    return position == "absolute" ? Height::Absolute : position == "fixed" ? Height::Fixed : Height::Flat;
}

bool IsEmptyCellToHide(const CssBox& box) {
    return box.Get(CssProperty::Display) == "table-cell" && box.Get(CssProperty::EmptyCells) == "hide" &&
           box.Boxes().empty() && box.IsSpaceOrEmpty();
}

// Up to three passes over the children, each in document order. Children that are fixed, flat and
// absolute, in that order, are painted flat, absolute, fixed.
void PaintChildren(const Painting& painting, const CssBox& box) {
    std::array<bool, 3> isThere{};
    for (const auto& child : box.Boxes()) {
        const Height height = HeightOf(*child);
        isThere[static_cast<std::size_t>(height)] = true;
        if (height == Height::Flat) Paint(*child, painting);
    }
    for (const Height above : {Height::Absolute, Height::Fixed}) {
        if (!isThere[static_cast<std::size_t>(above)]) continue;
        for (const auto& child : box.Boxes()) {
            if (HeightOf(*child) == above) Paint(*child, painting);
        }
    }
}

// Within a text every box has its part of each line. A block has one area, and passes its decoration on.
void PaintContent(const Painting& painting, const CssBox& box) {
    PaintWords(painting, box);
    const bool hasDecoration = HasDecoration(box);
    const std::vector<RRect>& areas = box.layout.rectangles;
    // The areas belong to a box within a text. Its decoration is drawn here, and the children get
    // the painting unchanged, still with the lines of the blocks around.
    if (!areas.empty()) {
        for (const RRect& area : areas) {
            if (hasDecoration)
                PaintDecoration(painting, box, area, &area == &areas.front(), &area == &areas.back());
        }
        return PaintChildren(painting, box);
    }
    // The new link lives on this stack frame and points to the one around it. That holds because
    // the children are painted before the function returns.
    Painting within = painting;
    const Painting::Decoration own{&box, painting.decorations};
    if (hasDecoration) within.decorations = &own;
    for (const CssLineBox& line : box.layout.lineBoxes.lines) PaintDecorations(within, line);
    PaintChildren(within, box);
}

}  // namespace

void CssBox::PaintImp(const Painting& painting) {
    if (IsEmptyCellToHide(*this)) return;
    // A box without areas of its own is painted as one area, both first and last. The array keeps
    // it alive for the span.
    const std::array<RRect, 1> bounds{Bounds()};
    const std::span<const RRect> areas = layout.rectangles.empty()
                                             ? std::span<const RRect>(bounds)
                                             : std::span<const RRect>(layout.rectangles);
    for (const RRect& area : areas) {
        const RRect onScreen = area + painting.offset;
        if (!onScreen.IntersectsWith(painting.graphics.GetClip())) continue;
        // Compares addresses, so the loop has to go by reference. An area outside the clip still
        // counts as first or last, and a border does not move to the next one.
        const bool isFirst = &area == &areas.front(), isLast = &area == &areas.back();
        PaintBackground(painting, *this, onScreen, isFirst);
        BordersDrawHandler::DrawBoxBorders(painting, *this, onScreen, isFirst, isLast);
    }
    {
        // The clip ends with these braces. The marker is drawn after it and is not cut off where
        // it stands outside the bounds.
        std::optional<RClip> cut;
        if (layout.isCut) cut.emplace(painting.graphics, Bounds() + painting.offset);
        PaintContent(painting, *this);
    }
    if (layout.marker) {
        painting.graphics.DrawString(layout.marker->Text(), ActualFont(), ActualColor(),
                                     layout.marker->rectangle.Location() + painting.offset,
                                     layout.marker->rectangle.Size(), Get(CssProperty::Direction) == "rtl");
    }
}

void Paint(CssBox& box, const Painting& painting) {
    if (box.Get(CssProperty::Display) == "none" || box.Get(CssProperty::Visibility) != "visible") return;
    const auto paint = [&box](const Painting& own) {
        ReportingErrors(box.HtmlContainer(), HtmlRenderErrorType::Paint, "Exception in box paint",
                        [&] { box.PaintImp(own); });
    };
    // A fixed box ignores scrolling and the clips of the boxes around it, so both are set back for
    // it and all within it.
    if (box.Get(CssProperty::Position) == "fixed") {
        Painting still = painting;
        still.offset = {};
        painting.graphics.PushInitialClip();
        paint(still);
        return painting.graphics.PopClip();
    }
    // With a fixed box somewhere within, the reach says too little: scrolled 500 up, a box 100
    // high is out of view, but its fixed child is not.
    const bool isSeen = box.layout.holdsFixed ||
                        (box.layout.reach + painting.offset).IntersectsWith(painting.graphics.GetClip());
    if (isSeen) paint(painting);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
