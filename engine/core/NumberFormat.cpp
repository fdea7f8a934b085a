/*
 * Turns numbers into text in two stages. The constructors of Number cut a value into decimal
 * digits and the position of its point; FormatNumber then fetches the signs of the language and
 * lets the first character of the format choose the writer. Where a format limits the decimals,
 * RoundTo() shortens the digits first, since Write() lays out whatever digits it is given. The
 * signs are remembered per thread, so looking them up needs no lock.
 */
#include "engine/core/NumberFormat.h"

#include <unicode/dcfmtsym.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <functional>
#include <map>

namespace Engine {
namespace {

// What stands between the digits.
struct Signs {
    std::string point = ".", group = ",";
};

// The reference stays good while the thread lives, as a map doesn't move its entries when others
// are added.
const Signs& SignsOf(std::string_view language) {
    // Looking them up takes longer than writing a thousand numbers.
    static thread_local std::map<std::string, Signs, std::less<>> known{{"", {}}};
    if (const auto found = known.find(language); found != known.end()) return found->second;

    using Symbols = icu::DecimalFormatSymbols;
    UErrorCode status = U_ZERO_ERROR;
    // Arabic has digits of its own with signs of their own; ours are always 0 to 9.
    // Said as a keyword, since for a tag all that there are would be read first.
    const icu::Locale locale((std::string(language) + "@numbers=latn").c_str());
    const Symbols symbols(locale, status);
    Signs signs;
    if (U_SUCCESS(status)) {
        // Emptied first, because toUTF8String appends. When the lookup fails, the defaults stay
        // and are remembered just the same.
        signs = {"", ""};
        symbols.getConstSymbol(Symbols::kDecimalSeparatorSymbol).toUTF8String(signs.point);
        symbols.getConstSymbol(Symbols::kGroupingSeparatorSymbol).toUTF8String(signs.group);
        // French parts thousands by a space so narrow that nobody sees it among fat digits.
        if (signs.group == "\u202f") signs.group = "\u00a0";
    }
    return known.emplace(language, std::move(signs)).first->second;
}

void RoundTo(int decimals, Number& number) {
    std::string& digits = number.digits;
    // How many digits survive: 12.345 to two decimals has whole = 2, so 4 of "12345" stay, the '5'
    // after them rounds up, and "1235" reads 12.35.
    const int kept = number.whole + decimals;
    if (kept >= static_cast<int>(digits.size())) return;
    // Below 0, the first place cut off is a nought in front of the digits, so nothing rounds up.
    const bool up = kept >= 0 && digits[kept] >= '5';
    digits.resize(std::max(kept, 0));
    if (up) {
        while (!digits.empty() && digits.back() == '9') digits.pop_back();
        // Nothing but nines, or no digit kept at all: 9.99 to one decimal becomes "1" with whole =
        // 2, which is 10.
        if (digits.empty()) {
            digits = "1";
            ++number.whole;
        } else {
            ++digits.back();
        }
    }
    while (!digits.empty() && digits.back() == '0') digits.pop_back();
}

// Which places are written even when they hold nothing, and how.
struct Places {
    int whole = 1;
    int fewestDecimals = 0;
    bool inGroups = false;
};

std::string Write(const Number& number, Places places, const Signs& signs) {
    std::string text;
    // Digits may have been rounded away, and then no minus is left before a zero.
    if (number.isNegative && !number.digits.empty()) text += '-';
    const int digits = static_cast<int>(number.digits.size());
    // Places outside the digits read as noughts. 0.05 is "5" with whole = -1: place -1 gives the
    // '0' after the point, place 0 the '5'.
    const auto write = [&](int place) { text += place >= 0 && place < digits ? number.digits[place] : '0'; };
    for (int left = std::max(number.whole, places.whole); left > 0; --left) {
        write(number.whole - left);
        // Counted from the point, so 1234567 gets a sign after the 1 and after the 4, but none
        // after the last digit.
        if (places.inGroups && left % 3 == 1 && left > 1) text += signs.group;
    }
    const int decimals = std::max(digits - number.whole, places.fewestDecimals);
    if (decimals > 0) text += signs.point;
    for (int i = 0; i < decimals; ++i) write(number.whole + i);
    return text;
}

std::string WriteShortest(const Number& number, const Signs& signs) {
    const int exponent = number.whole - 1;
    // A float has precision 7, so 1234567 is written out while 12345678 becomes 1.234568E+07. At
    // the small end 0.0001 is written out and 0.00001 becomes 1E-05.
    const bool isTooLong = exponent >= number.precision || exponent < -4;
    if (number.precision == 0 || number.digits.empty() || !isTooLong) return Write(number, {}, signs);
    Number mantissa = number;
    mantissa.whole = 1;
    return Write(mantissa, {}, signs) + (exponent < 0 ? "E-" : "E+") +
           Write(std::abs(exponent), {.whole = 2}, signs);
}

std::string WriteHexadecimal(const Number& number, int digits, bool isLarge) {
    // Enough for 64 bits, which take at most 16 hexadecimal digits.
    char buffer[16];
    std::string text(buffer, std::to_chars(std::begin(buffer), std::end(buffer), number.bits, 16).ptr);
    if (isLarge) std::ranges::transform(text, text.begin(), [](char c) { return c >= 'a' ? c - 32 : c; });
    text.insert(0, std::max(digits - static_cast<int>(text.size()), 0), '0');
    return text;
}

FormatError NoSuchFormat(std::string_view format) {
    return FormatError("Numbers have no format \"" + std::string(format) + '"');
}

// A letter, and how many digits it asks for.
std::string WriteByLetter(Number number, std::string_view format, const Signs& signs) {
    constexpr int mostDigits = 99;
    // Stays -1 for a letter alone, which means one digit for D, no padding for X and two decimals
    // for F and N.
    int digits = -1;
    const char* end = format.data() + format.size();
    const bool isRead = format.size() == 1 || std::from_chars(format.data() + 1, end, digits).ptr == end;
    if (!isRead || digits > mostDigits) throw NoSuchFormat(format);

    const bool isWhole = number.precision == 0;
    switch (const char letter = format[0]) {
        case 'D':
        case 'd':
            // Fractions leave the switch here and end in the same exception as an unknown letter.
            if (!isWhole) break;
            return Write(number, {.whole = std::max(digits, 1)}, signs);
        case 'X':
        case 'x':
            if (!isWhole) break;
            return WriteHexadecimal(number, digits, letter == 'X');
        case 'F':
        case 'f':
        case 'N':
        case 'n':
            if (digits < 0) digits = 2;
            RoundTo(digits, number);
            return Write(number, {.fewestDecimals = digits, .inGroups = letter == 'N' || letter == 'n'},
                         signs);
    }
    throw NoSuchFormat(format);
}

std::string WriteByPlaces(Number number, std::string_view format, const Signs& signs) {
    const std::size_t point = std::min(format.find('.'), format.size());
    const std::string_view before = format.substr(0, point);
    // Empty when the format has no point.
    const std::string_view after = format.substr(std::min(point + 1, format.size()));
    if (before.find_first_not_of("0#,") != before.npos || after.find_first_not_of("0#") != after.npos)
        throw NoSuchFormat(format);

    RoundTo(static_cast<int>(after.size()), number);
    Places places;
    const std::size_t firstNought = std::min(before.find('0'), before.size());
    // Every place from the first 0 on counts, commas don't: "0,000" asks for 4, so 7 reads 0,007.
    // With "#" alone it is 0, and "#.##" writes 0.5 as .5.
    places.whole =
        static_cast<int>(before.size() - firstNought - std::ranges::count(before.substr(firstNought), ','));
    // Up to the last 0: "0#" gives 1. Without any, npos + 1 wraps around to 0.
    places.fewestDecimals = static_cast<int>(after.rfind('0') + 1);
    places.inGroups = before.find(',') != before.npos;
    return Write(number, places, signs);
}

}  // namespace

Number::Number(bool isNegative, std::uint64_t size, std::uint64_t bits) : isNegative(isNegative), bits(bits) {
    if (size == 0) return;
    digits = std::to_string(size);
    whole = static_cast<int>(digits.size());
}

Number::Number(double value, int precision) : isNegative(std::signbit(value)), precision(precision) {
    if (!std::isfinite(value)) {
        name = std::isnan(value) ? "NaN" : isNegative ? "-Infinity" : "Infinity";
        return;
    }
    if (value == 0) return;
    // "1.234568e+07"
    char buffer[32];
    const char* end =
        std::to_chars(buffer, std::end(buffer), std::abs(value), std::chars_format::scientific, precision - 1)
            .ptr;
    // The 'e': one digit, the point and precision - 1 decimals stand before it.
    const char* mark = buffer + 1 + precision;
    digits = buffer[0];
    digits.append(buffer + 2, precision - 1);
    while (digits.back() == '0') digits.pop_back();
    // from_chars takes a minus but no plus, so a plus is skipped.
    std::from_chars(mark + (mark[1] == '+' ? 2 : 1), end, whole);
    // An exponent of 0 already has one digit before the point.
    ++whole;
}

std::string FormatNumber(Number number, std::string_view format, std::string_view language) {
    // Comes before any look at the format, so NaN and the infinities are written the same under
    // every format.
    if (!number.name.empty()) return std::string(number.name);
    const Signs& signs = SignsOf(language);
    if (format.empty()) return WriteShortest(number, signs);
    const bool startsWithLetter =
        (format[0] >= 'A' && format[0] <= 'Z') || (format[0] >= 'a' && format[0] <= 'z');
    return startsWithLetter ? WriteByLetter(std::move(number), format, signs)
                            : WriteByPlaces(std::move(number), format, signs);
}

}  // namespace Engine
