#pragma once

#include "engine/draw/DrawList.h"
#include "liveops/html/adapter/RGraphics.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Draws a page with the game's renderer.
class ScreenGraphics : public RGraphics {
public:
    // The page's upper left corner is the origin of its place, and a pixel of it one unit there. `opacity` is
    // that of all around it.
    ScreenGraphics(Engine::DrawList& list, const Engine::Placement& page, const RRect& initialClip,
                   float opacity = 1);
    ~ScreenGraphics() override;

    RSize MeasureString(std::string_view text, const RFont& font) override;
    TextFit MeasureString(std::string_view text, const RFont& font, double maxWidth) override;
    void DrawString(std::string_view text, const RFont& font, RColor color, RPoint point, RSize size,
                    bool rightToLeft) override;
    void DrawLine(const RPen& pen, RPoint from, RPoint to) override;
    void DrawRectangle(const RPen& pen, const RRect& area) override;
    void DrawRectangle(const RBrush& brush, const RRect& area) override;
    void DrawImage(const RImagePtr& image, const RRect& area, const RRect& part) override;
    void DrawPath(const RPen& pen, const RGraphicsPath& path, bool smooth) override;
    void DrawPath(const RBrush& brush, const RGraphicsPath& path, bool smooth) override;
    void DrawPolygon(const RBrush& brush, std::span<const RPoint> points) override;
    using RGraphics::DrawImage;

protected:
    void SetClip(const Clip& clip) override;

private:
    // A clip with a hole is what lies on both sides of it; pages cut holes into lines only.
    template <class Draw>
    void InClip(const Draw& draw);
    Engine::Rect OnScreen(const RRect& area) const;
    void Fill(std::span<const RPoint> points, const RBrush& brush);
    void FillWith(const RTexture& texture, const RRect& area);

    Engine::DrawList& list;
    const Engine::Placement page;
    const float opacity;
    std::vector<RRect> clip;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
