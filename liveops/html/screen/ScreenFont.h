#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/text/TextLayout.h"
#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/values/RFont.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// The game's own font, as pages ask for it. Words that were set once are kept, as pages show the same ones
// frame after frame.
class ScreenFont : public RFont {
public:
    // The size in points.
    ScreenFont(double size, RFontStyle style);

    double Size() const override { return points; }
    double Height() const override;
    double Ascent() const override;
    double UnderlineOffset() const override;
    double LeftPadding() const override { return 0; }
    double GetWhitespaceWidth(RGraphics& graphics) const override;

    double WidthOf(std::string_view text) const;
    TextFit Fit(std::string_view text, double maxWidth) const;
    // The place is that of the page; the point lies where the text's line begins, on its upper edge.
    void Draw(Engine::DrawList& list, const Engine::Placement& page, RPoint point, std::string_view text,
              Engine::Color color) const;

private:
    struct SetText {
        Engine::TextLayout layout;
        double width;
    };
    const SetText& Set(std::string_view text) const;

    double points;
    bool isSlanted;
    Engine::TextStyle style;
    mutable std::unordered_map<std::string, SetText> kept;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
