#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string_view>

#include "liveops/html/dom/PageContext.h"
#include "liveops/html/style/StyleTexts.h"
#include "liveops/html/values/Geometry.h"
#include "liveops/html/values/RColor.h"
#include "liveops/html/values/RFont.h"
#include "liveops/html/values/RTextShadow.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// How a box looks: what its style says, word by word, and the numbers, colours and font that come of it.
// These are worked out when first asked for, and kept; lengths are pixels.
class CssBoxProperties {
public:
    virtual ~CssBoxProperties() = default;

    // What the style says. Absent reads as empty in Get and as nothing in Find.
    std::string_view Get(CssProperty property) const { return texts.Get(property); }
    std::optional<std::string_view> Find(CssProperty property) const { return texts.Find(property); }
    void Set(CssProperty property, std::optional<std::string_view> text);
    // Of all four sides at once, those that are given.
    void SetAllBorders(std::optional<std::string_view> style, std::optional<std::string_view> width = {},
                       std::optional<std::string_view> color = {});
    void InheritStyle(const CssBoxProperties& from, bool everything = false) {
        texts.Inherit(from.texts, everything);
    }

    const std::shared_ptr<PageContext>& Page() const { return page; }

    // Where layout put the border's outer edge.
    RPoint Location() const { return location; }
    void SetLocation(RPoint place) { location = place; }
    // Of a box that keeps its place on the screen.
    RPoint FixedPlace() const;
    RSize Size() const { return size; }
    void SetSize(RSize newSize) { size = newSize; }
    RRect Bounds() const { return RRect::From(Location(), size); }
    double ActualRight() const { return Location().x + size.width; }
    double ActualBottom() const { return Location().y + size.height; }
    // These leave the place and change the size.
    void SetActualRight(double right) { size.width = right - Location().x; }
    void SetActualBottom(double bottom) { size.height = bottom - Location().y; }

    // What lies within borders and paddings.
    double ClientLeft() const { return Location().x + ActualBorderLeftWidth() + ActualPaddingLeft(); }
    double ClientTop() const { return Location().y + ActualBorderTopWidth() + ActualPaddingTop(); }
    double ClientRight() const { return ActualRight() - ActualPaddingRight() - ActualBorderRightWidth(); }
    double ClientBottom() const { return ActualBottom() - ActualPaddingBottom() - ActualBorderBottomWidth(); }
    RRect ClientRectangle() const;
    double AvailableWidth() const;

    // What the box around has for its content: margins, paddings and indents in per cent are shares of it.
    // Layout tells it before it asks for them.
    void SetContainingWidth(double width);
    double ContainingWidth() const { return containingWidth; }

    const RFont& ActualFont() const;
    double GetEmHeight() const { return ActualFont().Height(); }

    double ActualPaddingTop() const;
    double ActualPaddingRight() const;
    double ActualPaddingBottom() const;
    double ActualPaddingLeft() const;
    double ActualMarginTop() const;
    double ActualMarginRight() const;
    double ActualMarginBottom() const;
    double ActualMarginLeft() const;
    double ActualBorderTopWidth() const;
    double ActualBorderRightWidth() const;
    double ActualBorderBottomWidth() const;
    double ActualBorderLeftWidth() const;
    double ActualCornerNw() const;
    double ActualCornerNe() const;
    double ActualCornerSe() const;
    double ActualCornerSw() const;
    bool IsRounded() const;
    double ActualHeight() const;
    double ActualLineHeight() const;
    double ActualTextIndent() const;
    double ActualBorderSpacingHorizontal() const;
    double ActualBorderSpacingVertical() const;
    double ActualBackgroundGradientAngle() const;

    // Known once layout has measured it.
    void MeasureWordSpacing(RGraphics& graphics);
    double ActualWordSpacing() const { return wordSpacing; }

    RColor ActualColor() const;
    RColor ActualBackgroundColor() const;
    RColor ActualBackgroundGradient() const;
    RColor ActualBorderTopColor() const;
    RColor ActualBorderRightColor() const;
    RColor ActualBorderBottomColor() const;
    RColor ActualBorderLeftColor() const;

    // The box's own or the nearest one around it.
    std::optional<RTextShadow> TextShadows() const;

protected:
    explicit CssBoxProperties(std::shared_ptr<PageContext> page);

    // Of the box around this one; none around the outermost.
    virtual const CssBoxProperties* GetParent() const = 0;

private:
    // clang-format off
    enum class Length : std::uint8_t {
        PaddingTop, PaddingRight, PaddingBottom, PaddingLeft,
        MarginTop, MarginRight, MarginBottom, MarginLeft, TextIndent,
        BorderTop, BorderRight, BorderBottom, BorderLeft,
        CornerNw, CornerNe, CornerSe, CornerSw,
        Height, LineHeight, SpacingHorizontal, SpacingVertical, Count
    };
    enum class Tone : std::uint8_t {
        Text, Background, Gradient, BorderTop, BorderRight, BorderBottom, BorderLeft, Count
    };
    // clang-format on
    template <class WorkOut>
    double Kept(Length length, const WorkOut& workOut) const;
    double Kept(Length length, CssProperty property, double hundredPercent) const;
    RColor Kept(Tone tone, CssProperty property) const;
    double Share(Length length, CssProperty property) const;
    double Border(Length length, CssProperty width, CssProperty style) const;
    double Spacing(Length length, std::size_t which) const;

    void SetFontSize(std::string_view text);
    void SetLineHeight(std::string_view text);
    void SetWithoutEms(CssProperty property, std::optional<std::string_view> text);
    void SetCorners(std::string_view text);
    void Forget(CssProperty property);

    static constexpr double unknown = std::numeric_limits<double>::quiet_NaN();

    std::shared_ptr<PageContext> page;
    StyleTexts texts;
    RPoint location;
    RSize size;
    double containingWidth = 0;
    double wordSpacing = unknown;
    // Most boxes say nothing about any of them, and have no room for them.
    using Lengths = std::array<double, static_cast<std::size_t>(Length::Count)>;
    mutable std::unique_ptr<Lengths> lengths;
    mutable std::array<RColor, static_cast<std::size_t>(Tone::Count)> colors;
    mutable std::shared_ptr<const RFont> font;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
