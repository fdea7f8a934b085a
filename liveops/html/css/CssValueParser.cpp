/*
 * Turns the text of single values into numbers and colours. Lengths go through Split, which parts
 * number and unit, and PixelsOf, which says what one of the unit is worth; percentages go through
 * ParseNumber and need no unit. Colours are told apart by how they begin and are read as hex
 * digits, as numbers in brackets or as a name. Nothing here reports an error: a number that can't
 * be read becomes 0 and a colour becomes an empty one.
 */
#include "liveops/html/css/CssValueParser.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <optional>

#include "liveops/html/css/ColorNames.h"
#include "liveops/html/style/CssBoxProperties.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser::CssValueParser {
namespace {

// A number that still has to be multiplied by what its unit is worth.
struct Measure {
    double number = 0;
    CssUnit unit = CssUnit::None;
};

// A length without its unit, which may be one that isn't known: then the number stays whole.
Measure Split(std::string_view length, CssUnit otherwise) {
    // What CssLength can't read is tried as a bare number, which then counts the caller's unit.
    // What isn't a number either is 0.
    const CssLength read(length);
    if (!read.HasError()) return {read.Number(), read.Unit() == CssUnit::None ? otherwise : read.Unit()};
    return {ReadNumber(length).value_or(0), otherwise};
}

// How many pixels one is. Fonts without measures can't tell their em, so it is asked for only when needed.
template <class Em>
double PixelsOf(CssUnit unit, const PageContext& page, const Em& em) {
    // A point is 4/3 of a pixel, so 12pt are 16 pixels, the same as one pica. The em is a
    // function, called for ems and exes alone.
    switch (unit) {
        case CssUnit::Ems: return em();
        case CssUnit::Ex: return em() / 2;
        case CssUnit::Pixels: return 1;
        case CssUnit::Points: return static_cast<double>(4.0f / 3);
        case CssUnit::Picas: return 16;
        case CssUnit::Inches: return 96;
        case CssUnit::Milimeters: return static_cast<double>(3.7795276f);
        case CssUnit::Centimeters: return static_cast<double>(37.795277f);
        // Hundredths of the view are whole pixels, so that what stands side by side leaves no seam.
        case CssUnit::ViewHeight: return page.canvasHeight / 100;
        case CssUnit::ViewWidth: return page.canvasWidth / 100;
        // This makes a number without any unit count nothing, whatever it is.
        case CssUnit::None: return 0;
    }
    return 0;
}

// The value from 0 to 15, for capitals too; nothing for any other sign.
std::optional<int> HexDigit(char letter) {
    if (IsDigit(letter)) return letter - '0';
    letter = ToSmall(letter);
    return letter >= 'a' && letter <= 'f' ? std::optional(letter - 'a' + 10) : std::nullopt;
}

// #rgb and #rrggbb.
RColor ReadHex(std::string_view digits) {
    if (digits.size() != 3 && digits.size() != 6) return {};
    std::array<int, 3> parts{};
    // Digits for each colour: 1 or 2. With six digits, those at 4 and 5 both go to part 2, the
    // blue.
    const std::size_t each = digits.size() / 3;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        const std::optional<int> digit = HexDigit(digits[i]);
        if (!digit) return {};
        // A single digit stands for itself twice: "a" is 10 * 17 = 170, the same as "aa". Of two
        // digits the first is shifted by 16, so "5a" is 5 * 16 + 10 = 90.
        parts[i / each] = each == 1 ? *digit * 17 : parts[i / each] * 16 + *digit;
    }
    return RColor::FromArgb(parts[0], parts[1], parts[2]);
}

// Red, green and blue, and what follows them: "40, 90, 200" and "40 90 200".
struct Parts {
    std::array<int, 3> color{};
    std::string_view rest;
};
std::optional<Parts> ReadParts(std::string_view text) {
    Parts parts;
    for (int& part : parts.color) {
        // from_chars doesn't skip blanks, so they have to go before each number.
        text = Trim(text);
        const auto read = std::from_chars(text.data(), text.data() + text.size(), part);
        if (read.ec != std::errc() || part < 0 || part > 255) return std::nullopt;
        // Drops the number and the one sign behind it, comma or blank. At the end of the text
        // there is no such sign, hence the limit.
        text.remove_prefix(std::min<std::size_t>(read.ptr - text.data() + 1, text.size()));
    }
    parts.rest = Trim(text);
    return parts;
}

// A share, as "0.5" and "50%", or a number up to 255.
std::optional<int> ReadOpacity(std::string_view text) {
    const bool isPercentage = text.ends_with('%');
    const auto number = ReadNumber(text.substr(0, text.size() - (isPercentage ? 1 : 0)));
    if (!number) return std::nullopt;
    // "20%" and "0.2" both give 51. A plain 1 still counts as a share and is fully opaque, while 2
    // is 2 of 255.
    const double opacity = isPercentage ? *number * 2.55 : *number <= 1 ? *number * 255 : *number;
    if (opacity < 0 || opacity > 255) return std::nullopt;
    return static_cast<int>(std::lround(opacity));
}

// What stands between the brackets. `function` has to end with its opening bracket: then a text
// that matches and ends with ")" is at least one sign longer, and the length below can't go under
// zero.
std::optional<std::string_view> InBrackets(std::string_view text, std::string_view function) {
    if (!text.ends_with(')') || !EqualsIgnoringCase(text.substr(0, function.size()), function))
        return std::nullopt;
    return text.substr(function.size(), text.size() - function.size() - 1);
}

}  // namespace

// "25%" of 200 is 50, while "25" is 25 whatever the whole is.
double ParseNumber(std::string_view number, double hundredPercent) {
    const bool isShare = number.ends_with('%');
    if (isShare) number.remove_suffix(1);
    const double value = ReadNumber(number).value_or(0);
    return isShare ? value / 100 * hundredPercent : value;
}

// Anything but a percentage, "0" or empty text needs a box with a page, as the page is
// dereferenced even for pixels. "10" is 10 with `otherwise` as pixels and 0 without it.
double ParseLength(std::string_view length, double hundredPercent, const CssBoxProperties& box,
                   CssUnit otherwise) {
    if (length.empty() || length == "0") return 0;
    const auto inPixels = [&] {
        if (length.ends_with('%')) return ParseNumber(length, hundredPercent);
        const Measure measure = Split(length, otherwise);
        return measure.number * PixelsOf(measure.unit, *box.Page(), [&] { return box.GetEmHeight(); });
    };
    // Holds huge numbers from a sheet within bounds in both directions.
    return std::clamp(inPixels(), -longestLength, longestLength);
}

// With a parent of 12, "150%" gives 18 and "2em" gives 24. 16px become 12, and points stay as they
// are. A bare number has no unit to fall back on and gives 0.
double ParseFontSize(std::string_view length, double parentSize, const CssBoxProperties& box) {
    if (length.ends_with('%')) return ParseNumber(length, parentSize);
    const Measure measure = Split(length, CssUnit::None);
    if (measure.unit == CssUnit::Points) return measure.number;
    if (measure.unit == CssUnit::Pixels) return measure.number * 0.75;
    return measure.number * PixelsOf(measure.unit, *box.Page(), [&] { return parentSize; });
}

double GetActualBorderWidth(std::string_view width, const CssBoxProperties& box) {
    if (width == "thin") return 1;
    if (width.empty() || width == "medium") return 2;
    if (width == "thick") return 4;
    // A minus sign is dropped, so "-3px" is 3 wide. The whole for a percentage is 1 pixel.
    return std::abs(ParseLength(width, 1, box));
}

bool IsValidLength(std::string_view length) {
    // Also keeps the next line from cutting off more than there is, which would be undefined.
    if (length.size() < 2) return false;
    length.remove_suffix(length.ends_with('%') ? 1 : 2);
    return ReadNumber(length).has_value();
}

RColor ParseColor(std::string_view text) {
    if (text.starts_with('#')) return ReadHex(text.substr(1));
    // At most one of the two matches, since "rgba(" has an "a" where "rgb(" has its bracket.
    const auto rgb = InBrackets(text, "rgb("), rgba = InBrackets(text, "rgba(");
    if (rgb || rgba) {
        const std::optional<Parts> parts = ReadParts(rgb ? *rgb : *rgba);
        // rgb() is always opaque, and what follows its three numbers is ignored. rgba() needs an
        // opacity that can be read, or the whole colour is empty. `parts` is asked first, because
        // there is no rest to read without it.
        const std::optional<int> opacity = rgb ? 255 : parts ? ReadOpacity(parts->rest) : std::nullopt;
        if (!parts || !opacity) return {};
        return RColor::FromArgb(*opacity, parts->color[0], parts->color[1], parts->color[2]);
    }
    return FindNamedColor(text);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser::CssValueParser
