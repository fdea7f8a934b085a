/*
 * Draws what surrounds and fills a picture within a text. PaintFrameOfPicture paints ground and
 * border and gives the area left for the picture, which then goes to PaintPicture or to one of the
 * two icon functions.
 */
#include "liveops/html/paint/PictureBox.h"

#include <cmath>

#include "liveops/html/adapter/RAdapter.h"
#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomUtils.h"
#include "liveops/html/paint/Background.h"
#include "liveops/html/paint/BordersDrawHandler.h"
#include "liveops/html/paint/Words.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// A picture that small has no room for a sign.
constexpr double smallest = 19;

bool HasRoom(const RRect& area) { return area.width > smallest && area.height > smallest; }

// The frame is drawn even without an icon. The icon keeps its own size, one pixel in from the
// frame's corner.
void DrawIcon(const Painting& painting, const RRect& frame, const RImagePtr& icon) {
    painting.graphics.DrawRectangle(RPen{RColor::LightGray}, frame);
    if (icon) painting.graphics.DrawImage(icon, {frame.x + 1, frame.y + 1, icon->Width(), icon->Height()});
}

}  // namespace

// The box must have a word, whose rectangle includes the vertical border and padding. A word 50
// high with 1 of border and 4 of padding on either side leaves 40 for the picture, starting 5
// lower. The offset is added before rounding down, so the picture starts on a whole pixel even
// when scrolled by a fraction.
RRect PaintFrameOfPicture(const Painting& painting, CssBox& box) {
    const RRect frame = DomUtils::FirstAreaOf(box) + painting.offset;
    PaintBackground(painting, box, frame, true);
    BordersDrawHandler::DrawBoxBorders(painting, box, frame, true, true);
    const RRect& word = box.FirstWord().rectangle;
    const double above = box.ActualBorderTopWidth() + box.ActualPaddingTop();
    const double below = box.ActualBorderBottomWidth() + box.ActualPaddingBottom();
    return {std::floor(word.x + painting.offset.x), std::floor(word.y + painting.offset.y + above),
            word.width, word.height - above - below};
}

void PaintPicture(const Painting& painting, const CssRect& word, const RRect& area) {
    const CssRect::Picture& picture = word.Image();
    if (area.IsEmpty()) return;
    // An empty part stands for the whole image.
    if (picture.part.IsEmpty()) {
        painting.graphics.DrawImage(picture.image, area);
    } else {
        painting.graphics.DrawImage(picture.image, area, picture.part);
    }
    if (word.selection != nullptr) painting.graphics.DrawRectangle(SelectionBackColor(painting, true), area);
}

void DrawImageLoadingIcon(const Painting& painting, const RRect& area) {
    DrawIcon(painting, {area.x + 3, area.y + 3, 13, 14}, painting.adapter.GetLoadingImage());
    // The sign itself is drawn at any size; only the frame around the whole area needs room.
    if (HasRoom(area)) painting.graphics.DrawRectangle(RPen{RColor::LightGray}, area);
}

void DrawImageErrorIcon(const Painting& painting, const RRect& area) {
    if (HasRoom(area)) {
        // Ends 17 pixels from the area's corner, within the smallest size that passes the test.
        DrawIcon(painting, {area.x + 2, area.y + 2, 15, 15}, painting.adapter.GetLoadingFailedImage());
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
