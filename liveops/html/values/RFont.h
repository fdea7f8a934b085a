#pragma once

#include <string>
#include <utility>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class RGraphics;

// Flags that add up.
enum class RFontStyle { Regular = 0, Bold = 1, Italic = 2, Underline = 4, Strikeout = 8 };

constexpr RFontStyle operator|(RFontStyle a, RFontStyle b) {
    return static_cast<RFontStyle>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool Has(RFontStyle style, RFontStyle flag) {
    return (static_cast<int>(style) & static_cast<int>(flag)) != 0;
}

// A font as layout sees it: sizes are points, all else is pixels.
class RFont {
public:
    virtual ~RFont() = default;

    virtual double Size() const = 0;
    // Of a line of text.
    virtual double Height() const = 0;
    // From a line's top to the foot of its letters.
    virtual double Ascent() const = 0;
    virtual double UnderlineOffset() const = 0;
    virtual double LeftPadding() const = 0;
    virtual double GetWhitespaceWidth(RGraphics& graphics) const = 0;
};

// The font that a style asks for, where nobody measures text: it knows its name, size and style. Asking for a
// measure throws.
class RFontImpl : public RFont {
public:
    RFontImpl(std::string fontFamily, float size, RFontStyle style)
        : fontFamily(std::move(fontFamily)),
          size(size),
          style(style) {}

    const std::string& FontFamily() const { return fontFamily; }
    RFontStyle Style() const { return style; }

    double Size() const override { return size; }
    double Height() const override;
    double Ascent() const override;
    double UnderlineOffset() const override;
    double LeftPadding() const override;
    double GetWhitespaceWidth(RGraphics& graphics) const override;

private:
    std::string fontFamily;
    float size;
    RFontStyle style;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
