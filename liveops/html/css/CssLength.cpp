/*
 * Reads numbers and lengths from the text of pages and writes lengths back. The constructor takes
 * the whole text as one length and notes an error instead of throwing, while ConvertEm throws for
 * what isn't in ems. NextLength picks lengths out of longer texts and returns the piece of text,
 * not a CssLength. Both find units through the same table of names.
 */
#include "liveops/html/css/CssLength.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/core/Format.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Pages come from outside: what is larger than this can't be meant.
constexpr double largestNumber = 1e7;

// In the order of CssUnit, since an index here is cast to the unit and back. The first stands for
// no unit and is left out of the search.
constexpr std::array<std::string_view, 11> unitNames{"",   "em", "px", "ex", "in", "cm",
                                                     "mm", "pt", "pc", "vh", "vw"};

CssUnit UnitNamed(std::string_view name) {
    const auto found = std::find(unitNames.begin() + 1, unitNames.end(), name);
    return found == unitNames.end() ? CssUnit::None : static_cast<CssUnit>(found - unitNames.begin());
}

std::size_t SkipDigits(std::string_view text, std::size_t at) {
    while (at < text.size() && IsDigit(text[at])) ++at;
    return at;
}

// The units that stand within longer texts are those of print, not those of the view.
bool HasPrintUnit(std::string_view text, std::size_t at) {
    // substr throws for a start behind the end, hence the min. The comparison with ViewHeight
    // rests on the order of CssUnit.
    const CssUnit unit = UnitNamed(ToSmall(text.substr(std::min(at, text.size()), 2)));
    return unit != CssUnit::None && unit < CssUnit::ViewHeight;
}

}  // namespace

std::optional<double> ReadNumber(std::string_view text) {
    text = Trim(text);
    bool isNegative = false;
    if (!text.empty() && (text.front() == '-' || text.front() == '+')) {
        isNegative = text.front() == '-';
        text.remove_prefix(1);
    } else if (!text.empty() && (text.back() == '-' || text.back() == '+')) {
        isNegative = text.back() == '-';
        text.remove_suffix(1);
    }
    std::string withoutCommas;
    if (text.find(',') != std::string_view::npos) {
        std::copy_if(text.begin(), text.end(), std::back_inserter(withoutCommas),
                     [](char letter) { return letter != ','; });
        text = withoutCommas;
    }
    // from_chars by itself would also take a second minus, "inf" or "nan".
    if (text.empty() || !(IsDigit(text.front()) || text.front() == '.')) return std::nullopt;
    double number = 0;
    const auto read =
        std::from_chars(text.data(), text.data() + text.size(), number, std::chars_format::fixed);
    if (read.ptr != text.data() + text.size()) return std::nullopt;
    // One with hundreds of digits doesn't fit: it is as good as the largest, or as nothing.
    if (read.ec != std::errc())
        number = text[std::min(text.find_first_not_of('0'), text.size() - 1)] == '.' ? 0 : largestNumber;
    // Limited before the sign is put back, so the lowest result is -1e7.
    number = std::min(number, largestNumber);
    return isNegative ? -number : number;
}

CssLength::CssLength(std::string_view text) {
    if (text.empty() || text == "0") return;
    // "50%" becomes 0.5. An unreadable percentage is 0 without an error.
    if (text.ends_with('%')) {
        isPercentage = true;
        number = ReadNumber(text.substr(0, text.size() - 1)).value_or(0) / 100;
        return;
    }
    // Too short for a digit and a unit: "12" keeps its number but has an error, and so has "px",
    // with 0.
    if (text.size() <= 2) {
        number = ReadNumber(text).value_or(0);
        hasError = true;
        return;
    }
    unit = UnitNamed(text.substr(text.size() - 2));
    const auto read = ReadNumber(text.substr(0, text.size() - 2));
    hasError = unit == CssUnit::None || !read;
    if (!hasError) number = *read;
}

CssLength CssLength::ConvertEm(double size, CssUnit to) const {
    if (hasError) throw std::logic_error("Invalid length");
    if (unit != CssUnit::Ems) throw std::logic_error("Length is not in ems");
    // A tenth is all that pages keep of it.
    return {std::round(static_cast<double>(static_cast<float>(number * size)) * 10) / 10, to};
}

std::string CssLength::ToString() const {
    if (hasError) return {};
    if (isPercentage) return Engine::Format("{0}%", number * 100);
    return Engine::Format("{0}{1}", number, unitNames[static_cast<std::size_t>(unit)]);
}

std::string_view NextLength(std::string_view text, std::size_t& from) {
    while (from < text.size()) {
        if (!IsDigit(text[from]) && text[from] != '.') {
            ++from;
            continue;
        }
        const std::size_t start = from;
        std::size_t end = SkipDigits(text, start);
        // Digits with a unit right behind them come first, as in "2px"; failing that, a point and
        // more digits, as in "1.5em" or ".5em".
        if (end == start || !HasPrintUnit(text, end)) {
            const std::size_t point = end;
            if (point >= text.size() || text[point] != '.') {
                from = point;
                continue;
            }
            end = SkipDigits(text, point + 1);
            // What follows the point may begin a number of its own.
            if (end == point + 1 || !HasPrintUnit(text, end)) {
                // In "1.2.5em" the search goes on at the 2 and finds "2.5em".
                from = point + 1;
                continue;
            }
        }
        from = end + 2;
        return text.substr(start, from - start);
    }
    return {};
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
