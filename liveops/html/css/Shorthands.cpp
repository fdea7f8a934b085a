/*
 * Takes one declaration of a style sheet and sets the properties it stands for. AddProperty is the
 * way in: it puts the value in small letters, cuts off "!important" and looks for the name among
 * the shorthands, whose functions split the value and set several properties each. Other names are
 * looked up with FindCssProperty, and a few of them are checked or unwrapped before they are set.
 * A value that is turned down changes nothing, so what was declared before stays. The splitting
 * works on views into the one string that AddProperty holds until it returns.
 */
#include "liveops/html/css/Shorthands.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "liveops/html/css/CssLength.h"
#include "liveops/html/css/CssParser.h"
#include "liveops/html/css/CssValueParser.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using enum CssProperty;
using Values = std::vector<std::string_view>;

// Compares exactly, so the lists below are in small letters like the values that AddProperty
// passes on.
template <std::size_t count>
bool IsOneOf(const std::array<std::string_view, count>& words, std::string_view value) {
    return std::find(words.begin(), words.end(), value) != words.end();
}

constexpr std::array<std::string_view, 10> lineStyles{"none",   "solid",  "hidden", "dotted", "dashed",
                                                      "double", "groove", "ridge",  "inset",  "outset"};
constexpr std::array<std::string_view, 3> lineWidths{"thin", "medium", "thick"};
constexpr std::array<std::string_view, 9> fontSizes{"xx-small", "x-small",  "small",  "medium", "large",
                                                    "x-large",  "xx-large", "larger", "smaller"};
// "normal" isn't here because AddFont starts from it anyway.
constexpr std::array<std::string_view, 12> fontWeights{"bold", "bolder", "lighter", "100", "200", "300",
                                                       "400",  "500",    "600",     "700", "800", "900"};

// At a sign outside of brackets, so that "1px solid rgb(1, 2, 3)" has three.
Values Split(std::string_view value, std::string_view signs) {
    Values values;
    std::size_t start = 0;
    int depth = 0;
    // Goes one step past the last sign, so that the last piece is added by the same lines as the
    // others, even if a bracket was left open.
    for (std::size_t at = 0; at <= value.size(); ++at) {
        const bool isEnd = at == value.size();
        if (!isEnd && value[at] == '(') ++depth;
        if (!isEnd && value[at] == ')') --depth;
        if (!isEnd && (depth > 0 || signs.find(value[at]) == std::string_view::npos)) continue;
        // Signs in a row leave no empty pieces: "a  b" has two.
        if (at > start) values.push_back(value.substr(start, at - start));
        start = at + 1;
    }
    return values;
}
Values Words(std::string_view value) { return Split(value, " \t\r\n\f"); }

// Counts on the order of the enumeration: top, right, bottom, left, so Side(MarginTop, 3) is
// MarginLeft. For shadows the steps are x, y and colour.
CssProperty Side(CssProperty top, int side) { return static_cast<CssProperty>(static_cast<int>(top) + side); }

// One value is for all sides, two for top and bottom and for the sides, three for top, sides and bottom; four
// go around from the top.
void AddFourSides(CssDeclarations& properties, CssProperty top, std::string_view value) {
    // The row is the number of values less one, the column the side, and the entry says which
    // value it takes. For "1px 2px 3px" the row is 0, 1, 2, 1: top 1px, right 2px, bottom 3px,
    // left 2px.
    constexpr std::array<std::array<int, 4>, 4> ways{
        {{0, 0, 0, 0}, {0, 1, 0, 1}, {0, 1, 2, 1}, {0, 1, 2, 3}}};
    const Values values = Words(value);
    // Also keeps the index into `ways` between 0 and 3.
    if (values.empty() || values.size() > 4) return;
    for (int side = 0; side < 4; ++side)
        properties.Set(Side(top, side), values[ways[values.size() - 1][side]]);
}

// "transparent" isn't one here, as it is read as the empty colour. Who wants to allow it has to
// ask for it by name.
bool IsColor(std::string_view word) { return !CssValueParser::ParseColor(word).IsEmpty(); }

bool IsLineWidth(std::string_view word) {
    // The whole word has to be a length, not just its beginning. "0" is named because it has no
    // unit.
    return word == "0" || IsOneOf(lineWidths, word) || FirstLength(word) == word;
}

// "1px solid red", in whatever order, for each of the sides.
void AddBorder(CssDeclarations& properties, int firstSide, int lastSide, std::string_view value) {
    // The first word that fits each of the three counts, and words that fit none are passed over.
    // What isn't said stays unset: "none" sets the style alone and leaves width and colour as they
    // were.
    std::optional<std::string_view> width, style, color;
    for (const std::string_view word : Words(value)) {
        if (!width && IsLineWidth(word)) {
            width = word;
        } else if (!style && IsOneOf(lineStyles, word)) {
            style = word;
        } else if (!color && (IsColor(word) || word == "transparent")) {
            color = word;
        }
    }
    // Sides are numbered as in Side: 0 to 3 for "border", 3 to 3 for "border-left".
    for (int side = firstSide; side <= lastSide; ++side) {
        if (width) properties.Set(Side(BorderTopWidth, side), *width);
        if (style) properties.Set(Side(BorderTopStyle, side), *style);
        if (color) properties.Set(Side(BorderTopColor, side), *color);
    }
}

bool IsFontSize(std::string_view word) {
    if (IsOneOf(fontSizes, word)) return true;
    // Asks whether there is a number, not what it is, so "0%" counts too.
    const bool isShare = word.ends_with('%') && ReadNumber(word.substr(0, word.size() - 1));
    return isShare || (!word.empty() && FirstLength(word) == word);
}

// "italic bold 12px/30px Georgia, serif": nothing without a size, and only the first family counts. What
// isn't said of style, variant and weight is as usual again.
void AddFont(CssDeclarations& properties, std::string_view value) {
    // These are set even if the value doesn't name them, but only once a size is found.
    std::string_view style = "normal", variant = "normal", weight = "normal";
    for (const std::string_view word : Words(value)) {
        const std::size_t slash = word.find('/');
        // Without a slash this is the whole word.
        const std::string_view size = word.substr(0, slash);
        if (!IsFontSize(size)) {
            if (word == "italic" || word == "oblique") style = word;
            if (word == "small-caps") variant = word;
            if (IsOneOf(fontWeights, word)) weight = word;
            continue;
        }
        // The word is a view into `value`, so the distance of their pointers tells where it ends.
        // In "bold 12px/30px georgia, serif" the size word ends at 14, and the family is all that
        // follows, with its blanks and commas.
        const std::string_view family = Trim(value.substr(word.data() + word.size() - value.data()));
        if (!family.empty()) properties.Set(FontFamily, CssParser::ParseFontFamily(family));
        properties.Set(FontStyle, style);
        properties.Set(FontVariant, variant);
        properties.Set(FontWeight, weight);
        properties.Set(FontSize, size);
        // "12px/" has nothing behind the slash and leaves the line height alone.
        if (slash != std::string_view::npos && slash + 1 < word.size()) {
            properties.Set(LineHeight, word.substr(slash + 1));
        }
        // The size ends the loop, since all words behind it belong to the family.
        return;
    }
}

// Two offsets and a colour, whatever stands between. A single shadow counts as the one above; of several each
// has its side, and together they are an outline.
void AddTextShadow(CssDeclarations& properties, std::string_view value) {
    // The x of each side, in the order in which the shadows are written. A fifth shadow and those
    // after it are ignored.
    constexpr std::array<CssProperty, 4> sides{TextShadowTopX, TextShadowRightX, TextShadowBottomX,
                                               TextShadowLeftX};
    const Values shadows = Split(value, ",");
    for (std::size_t i = 0; i < std::min(shadows.size(), sides.size()); ++i) {
        const Values words = Words(shadows[i]);
        // Too short for two offsets and a colour. It still uses up its side, so the next shadow
        // keeps its own.
        if (words.size() < 3) continue;
        // Looks from the third word on, so the blur in "1px 1px 2px black" is stepped over. If no
        // word is a colour, the third is taken as it stands, which lets "1px 1px transparent"
        // through.
        const auto color = std::find_if(words.begin() + 2, words.end(), IsColor);
        properties.Set(sides[i], words[0]);
        properties.Set(Side(sides[i], 1), words[1]);
        properties.Set(Side(sides[i], 2), color != words.end() ? *color : words[2]);
    }
}

// What an address leads to; other values as they are.
std::string_view Address(std::string_view value) {
    const std::size_t opening = FindIgnoringCase(value, "url(");
    if (opening == std::string_view::npos) return value;
    const std::size_t closing = value.find(')', opening);
    if (closing == std::string_view::npos) return value;
    // The 4 is the length of "url(". Blanks and quotes around the address go too: "url('a.png')"
    // gives a.png.
    return Trim(value.substr(opening + 4, closing - opening - 4), " \t\r\n'\"");
}

// Decides whether a width or height from a sheet is taken at all.
bool IsSize(std::string_view value) { return value == "auto" || CssValueParser::IsValidLength(value); }

using Add = void (*)(CssDeclarations&, std::string_view);

// Made at the first call and kept. None of these names is in the table of properties, so a name is
// either a shorthand or a property.
const std::unordered_map<std::string_view, Add>& Shorthands() {
    // The functions capture nothing and so turn into plain pointers. The numbers given to
    // AddBorder are the first and last side.
    static const std::unordered_map<std::string_view, Add> shorthands{
        {"margin", [](auto& properties, auto value) { AddFourSides(properties, MarginTop, value); }},
        {"padding", [](auto& properties, auto value) { AddFourSides(properties, PaddingTop, value); }},
        {"border-width",
         [](auto& properties, auto value) { AddFourSides(properties, BorderTopWidth, value); }},
        {"border-style",
         [](auto& properties, auto value) { AddFourSides(properties, BorderTopStyle, value); }},
        {"border-color",
         [](auto& properties, auto value) { AddFourSides(properties, BorderTopColor, value); }},
        {"border", [](auto& properties, auto value) { AddBorder(properties, 0, 3, value); }},
        {"border-top", [](auto& properties, auto value) { AddBorder(properties, 0, 0, value); }},
        {"border-right", [](auto& properties, auto value) { AddBorder(properties, 1, 1, value); }},
        {"border-bottom", [](auto& properties, auto value) { AddBorder(properties, 2, 2, value); }},
        {"border-left", [](auto& properties, auto value) { AddBorder(properties, 3, 3, value); }},
        {"font", AddFont},
        {"text-shadow", AddTextShadow}};
    return shorthands;
}

}  // namespace

// The name has to come in small letters, as both lookups compare exactly. Only the value is
// changed here.
void AddProperty(CssDeclarations& properties, std::string_view name, std::string_view written) {
    // Addresses keep their capitals.
    const std::string value =
        EqualsIgnoringCase(written.substr(0, 3), "url") ? std::string(written) : ToSmall(written);
    // All declarations are as important as each other.
    const std::string_view said = Trim(std::string_view(value).substr(0, value.find("!important")));
    // Nothing is left of a value such as "!important" alone, and the property stays as it was.
    if (said.empty()) return;
    if (const auto shorthand = Shorthands().find(name); shorthand != Shorthands().end()) {
        return shorthand->second(properties, said);
    }
    const std::optional<CssProperty> property = FindCssProperty(name);
    // Names that aren't known are passed over without a word.
    if (!property) return;
    switch (*property) {
        case Width:
        case Height:
            // A size that can't be read must not replace one that was set before.
            if (IsSize(said)) properties.Set(*property, said);
            break;
        case Color:
            // "inherit" is no colour but has a meaning of its own, so it is let through by name.
            if (said == "inherit" || IsColor(said)) properties.Set(Color, said);
            break;
        case BackgroundImage:
        case BackgroundImagePortrait:
        case BackgroundImageLandscape:
        case Content: properties.Set(*property, Address(said)); break;
        case FontFamily: properties.Set(FontFamily, CssParser::ParseFontFamily(said)); break;
        // Set without a check: whoever reads the value later has to cope with what it says.
        default: properties.Set(*property, said);
    }
}

// Also called for the end of a "font" value. " 'Open Sans', Arial" gives Open Sans: blanks, quotes
// and commas in front are skipped, the text is cut at the next comma, and the closing quote is
// trimmed.
std::string CssParser::ParseFontFamily(std::string_view value) {
    constexpr std::string_view around = " \t\r\n\f\"'";
    const std::size_t start = value.find_first_not_of(" \t\r\n\f\"',");
    // With no family named at all, the box takes the one of its parent.
    if (start == std::string_view::npos) return "inherit";
    // If no comma follows, the count is far too large, and substr stops at the end of the text.
    return std::string(Trim(value.substr(start, value.find(',', start) - start), around));
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
