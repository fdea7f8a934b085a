#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "liveops/html/adapter/RGraphicsPath.h"
#include "liveops/html/adapter/RPen.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class RFont;

// How much of a text fits into a width.
struct TextFit {
    std::size_t length = 0;  // bytes, up to the end of a letter
    double width = 0;

    friend bool operator==(const TextFit&, const TextFit&) = default;
};

// What a page is measured with and drawn on. Everything is in pixels of the page's own space.
class RGraphics {
public:
    // What is drawn shows within the area, but not within the hole.
    struct Clip {
        RRect area;
        std::optional<RRect> hole;
    };

    explicit RGraphics(RRect initialClip) : clips{{initialClip, {}}} {}
    virtual ~RGraphics() = default;

    const RRect& GetClip() const { return clips.back().area; }
    // To exactly this area, whatever the clip was: one that shall only get smaller is cut with GetClip().
    void PushClip(const RRect& area) { Push({area, {}}); }
    // The clip stays, with a hole in it.
    void PushClipExclude(const RRect& hole) { Push({GetClip(), hole}); }
    // For what has its own place on the screen: the clips of those around it don't count, until PopClip.
    void PushInitialClip() { Push(clips.front()); }
    void PopClip();

    virtual RSize MeasureString(std::string_view text, const RFont& font) = 0;
    virtual TextFit MeasureString(std::string_view text, const RFont& font, double maxWidth) = 0;

    // The point is the upper left corner, the size what MeasureString told.
    virtual void DrawString(std::string_view text, const RFont& font, RColor color, RPoint point, RSize size,
                            bool rightToLeft) = 0;
    virtual void DrawLine(const RPen& pen, RPoint from, RPoint to) = 0;
    virtual void DrawRectangle(const RPen& pen, const RRect& area) = 0;
    virtual void DrawRectangle(const RBrush& brush, const RRect& area) = 0;
    virtual void DrawImage(const RImagePtr& image, const RRect& area, const RRect& part) = 0;
    void DrawImage(const RImagePtr& image, const RRect& area) {
        DrawImage(image, area, {0, 0, image->Width(), image->Height()});
    }
    // `smooth` asks for soft edges. A line stays open; an area closes by itself.
    virtual void DrawPath(const RPen& pen, const RGraphicsPath& path, bool smooth) = 0;
    virtual void DrawPath(const RBrush& brush, const RGraphicsPath& path, bool smooth) = 0;
    virtual void DrawPolygon(const RBrush& brush, std::span<const RPoint> points) = 0;

protected:
    // Holds for what is drawn from now on.
    virtual void SetClip(const Clip& clip) = 0;

private:
    void Push(Clip clip);

    std::vector<Clip> clips;
};

// Cuts what is drawn to an area, as far as it isn't cut already, for as long as this lives.
class RClip {
public:
    RClip(RGraphics& graphics, const RRect& area) : graphics(graphics) {
        graphics.PushClip(RRect::Intersect(area, graphics.GetClip()));
    }
    ~RClip() { graphics.PopClip(); }
    RClip(const RClip&) = delete;
    RClip& operator=(const RClip&) = delete;

private:
    RGraphics& graphics;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
