#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

enum class CssUnit : std::uint8_t {
    None,
    Ems,
    Pixels,
    Ex,
    Inches,
    Centimeters,
    Milimeters,
    Points,
    Picas,
    ViewHeight,
    ViewWidth
};

// In pixels. A page that asks for more gets this, however many shares of shares it takes.
constexpr double longestLength = 10'000'000;

// A number as pages write it: blanks around it, a sign before or behind it and commas between its digits are
// fine. Never larger than any page could need.
std::optional<double> ReadNumber(std::string_view text);

// A length as a page writes it: a number and what it counts.
class CssLength {
public:
    explicit CssLength(std::string_view text);

    // Of a percentage 1 for each hundred; 0 where none can be read.
    double Number() const { return number; }
    CssUnit Unit() const { return unit; }
    bool IsPercentage() const { return isPercentage; }
    // It isn't whole: a number without a unit other than 0, an unknown unit, a unit without a number.
    bool HasError() const { return hasError; }

    // For lengths in em, with what one of them is. Throws std::logic_error for all others.
    CssLength ConvertEmToPoints(double emSize) const { return ConvertEm(emSize, CssUnit::Points); }
    CssLength ConvertEmToPixels(double pixelFactor) const { return ConvertEm(pixelFactor, CssUnit::Pixels); }

    // As a page would write it; empty with an error.
    std::string ToString() const;

private:
    CssLength(double number, CssUnit unit) : number(number), unit(unit) {}
    CssLength ConvertEm(double size, CssUnit to) const;

    double number = 0;
    CssUnit unit = CssUnit::None;
    bool isPercentage = false, hasError = false;
};

// The next length within a text that says more than that ("2px solid"), at or after `from`, which then stands
// behind it; empty when none is left. Signs aren't part of it.
std::string_view NextLength(std::string_view text, std::size_t& from);
inline std::string_view FirstLength(std::string_view text) {
    std::size_t from = 0;
    return NextLength(text, from);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
