#include "liveops/html/paint/Background.h"

#include <cmath>
#include <optional>
#include <string>

#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/container/ImageLoadHandler.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/paint/RoundRect.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

std::optional<RBrush> BrushFor(const CssBox& box, const RRect& area) {
    const std::string_view gradient = box.Get(CssProperty::BackgroundGradient);
    if (!gradient.empty() && gradient != "none") {
        return RLinearGradient{area, box.ActualBackgroundColor(), box.ActualBackgroundGradient(),
                               box.ActualBackgroundGradientAngle()};
    }
    const RColor color = box.ActualBackgroundColor();
    return color.A() > 0 ? std::optional<RBrush>(color) : std::nullopt;
}

// Wanted when it first comes into sight.
const ImageLoadHandler* PictureBehind(CssBox& box) {
    const std::string_view source = box.Get(CssProperty::BackgroundImage);
    HtmlContainerInt* container = box.HtmlContainer();
    if (source.empty() || source == "none" || container == nullptr) return nullptr;
    auto& picture = box.layout.backgroundImage;
    if (!picture) {
        picture = std::make_shared<ImageLoadHandler>(*container, [container](bool later) {
            if (later) container->RequestRefresh(false);
        });
        picture->LoadImage(source, box);
    }
    return picture.get();
}

// Words say where a picture lies. Lengths aren't read; any 0 among them means the left or upper edge.
double PlaceOf(std::string_view position, std::string_view atStart, std::string_view atEnd, double start,
               double room) {
    if (position.find(atStart) != std::string_view::npos) return start;
    if (position.find(atEnd) != std::string_view::npos) return start + room;
    return position.find('0') == std::string_view::npos ? start + room / 2 : start;
}

// Back by whole copies until nothing before the edge is left free.
double FirstCopy(double place, double edge, double size) {
    return place > edge ? place - std::ceil((place - edge) / size) * size : place;
}

}  // namespace

void PaintBackground(const Painting& painting, CssBox& box, const RRect& area, bool isFirst) {
    if (area.IsEmpty()) return;
    if (const auto brush = BrushFor(box, area)) {
        if (box.IsRounded()) {
            painting.graphics.DrawPath(*brush, GetRoundRect(area, Corners(box, area)), painting.isSmooth);
        } else {
            painting.graphics.DrawRectangle(*brush, area);
        }
    }
    const ImageLoadHandler* picture = isFirst ? PictureBehind(box) : nullptr;
    if (picture != nullptr && picture->Image()) {
        BackgroundImageDrawHandler::DrawBackgroundImage(painting, box, picture->Image(), picture->Rectangle(),
                                                        area);
    }
}

void BackgroundImageDrawHandler::DrawBackgroundImage(const Painting& painting, const CssBox& box,
                                                     const RImagePtr& image, const RRect& part,
                                                     const RRect& area) {
    const RRect source = part.IsEmpty() ? RRect{0, 0, image->Width(), image->Height()} : part;
    if (source.IsEmpty()) return;
    const std::string position = ToSmall(box.Get(CssProperty::BackgroundPosition));
    RRect copy{PlaceOf(position, "left", "right", area.x, area.width - source.width),
               PlaceOf(position, "top", "bottom", area.y, area.height - source.height), source.width,
               source.height};

    RGraphics& graphics = painting.graphics;
    const RClip clip(graphics, area);
    const std::string_view repeat = box.Get(CssProperty::BackgroundRepeat);
    if (repeat == "no-repeat") {
        graphics.DrawImage(image, copy, source);
    } else {
        RRect filled = copy;
        if (repeat != "repeat-y") {
            copy.x = FirstCopy(copy.x, area.x, copy.width);
            filled.x = area.x;
            filled.width = area.width;
        }
        if (repeat != "repeat-x") {
            copy.y = FirstCopy(copy.y, area.y, copy.height);
            filled.y = area.y;
            filled.height = area.height;
        }
        graphics.DrawRectangle(RTexture{image, source, copy.Location()}, filled);
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
