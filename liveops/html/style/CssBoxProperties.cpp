/*
 * Keeps a box's style as texts and works out the font, lengths and colours from them when they are
 * first asked for. Set() is the way in: it splits up or converts some values before they are
 * stored, so that later reading needs no knowledge of where they were said. Most of the Actual
 * methods go through a Kept(), which parses a text once and then answers from `lengths` or
 * `colors`. Set() doesn't drop a font that was already made, so all that is said about the font
 * has to be set before ActualFont() is first called.
 */
#include "liveops/html/style/CssBoxProperties.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Format.h"
#include "liveops/html/adapter/RAdapter.h"
#include "liveops/html/css/CssLength.h"
#include "liveops/html/css/CssValueParser.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using enum CssProperty;

// In points.
constexpr double usualFontSize = 11, largestFontSize = 1000;

constexpr std::pair<std::string_view, double> namedFontSizes[] = {
    {"medium", usualFontSize}, {"xx-small", 7}, {"x-small", 8}, {"small", 9}, {"large", 13},
    {"x-large", 14},           {"xx-large", 15}};

RFontStyle StyleOf(const CssBoxProperties& box) {
    const std::string_view slant = box.Get(FontStyle), weight = box.Get(FontWeight);
    // Words that aren't listed, such as "bold", are no numbers and count as 700. "400" is thus
    // still regular, while "500" is bold.
    const bool isLight = weight == "normal" || weight == "lighter" || weight.empty() || weight == "inherit" ||
                         ReadNumber(weight).value_or(700) <= 400;
    return (slant == "italic" || slant == "oblique" ? RFontStyle::Italic : RFontStyle::Regular) |
           (isLight ? RFontStyle::Regular : RFontStyle::Bold);
}

double SizeOf(std::string_view text, const CssBoxProperties& box, double parentSize) {
    for (const auto& [name, size] : namedFontSizes) {
        if (text == name) return size;
    }
    // The two words go by 2 points: below a parent of 11, "smaller" is 9 and "larger" 13.
    const double size = text == "smaller"  ? parentSize - 2
                        : text == "larger" ? parentSize + 2
                                           : CssValueParser::ParseFontSize(text, parentSize, box);
    // Sizes of 1 or less, zero and negative ones among them, fall back to 11 points instead of
    // making the text vanish.
    return size <= 1 ? usualFontSize : std::min(size, largestFontSize);
}

// "0.5em 4px" has two.
std::vector<std::string_view> LengthsIn(std::string_view text) {
    std::vector<std::string_view> lengths;
    std::size_t from = 0;
    // NextLength() moves `from` on, and an empty piece ends the loop. The pieces are views into
    // `text`, which has to outlive them.
    for (std::string_view length = NextLength(text, from); !length.empty(); length = NextLength(text, from)) {
        lengths.push_back(length);
    }
    return lengths;
}

// The bare number of an offset, whatever its unit.
float Offset(std::optional<std::string_view> text) {
    if (!text) return 0;
    const CssLength length(*text);
    // A bare "3" is no length with a unit, so it is read as a number; "4px" gives 4 and "2em"
    // gives 2. What can't be read at all counts as 0.
    return static_cast<float>(length.HasError() ? ReadNumber(*text).value_or(0) : length.Number());
}

}  // namespace

CssBoxProperties::CssBoxProperties(std::shared_ptr<PageContext> page) : page(std::move(page)) {}

void CssBoxProperties::SetAllBorders(std::optional<std::string_view> style,
                                     std::optional<std::string_view> width,
                                     std::optional<std::string_view> color) {
    for (int side = 0; side < 4; ++side) {
        const auto ofSide = [side](CssProperty top) {
            // The four sides of a property have to follow each other in CssProperty, beginning
            // with the top, or this lands on a wrong one. Forget() needs the same of the border
            // colours.
            return static_cast<CssProperty>(static_cast<int>(top) + side);
        };
        // What wasn't handed in stays as it was, so a style can be set without touching width or
        // colour.
        if (style) Set(ofSide(BorderTopStyle), style);
        if (width) Set(ofSide(BorderTopWidth), width);
        if (color) Set(ofSide(BorderTopColor), color);
    }
}

void CssBoxProperties::Set(CssProperty property, std::optional<std::string_view> text) {
    switch (property) {
        // These store their own text, perhaps a converted one, and so must return before the plain
        // text would overwrite it. CornerRadius goes on instead: its four corners are set, and the
        // text is kept as written too.
        case FontSize: return SetFontSize(text.value_or(""));
        case LineHeight: return SetLineHeight(text.value_or(""));
        case TextIndent:
        case WordSpacing: return SetWithoutEms(property, text);
        case CornerRadius: SetCorners(text.value_or("")); break;
        default: break;
    }
    texts.Set(property, text);
    Forget(property);
}

// What was worked out before the style changed.
void CssBoxProperties::Forget(CssProperty property) {
    // All lengths go, whatever changed, since one may depend on several texts, as a border's width
    // does on its style. They are worked out again one by one when asked for.
    lengths.reset();
    // For the four border colours this gives 0 to 3, which is also their order among the tones.
    // Any other property falls outside and leaves them alone. An empty colour means that it has to
    // be parsed again.
    const int side = static_cast<int>(property) - static_cast<int>(BorderTopColor);
    if (side >= 0 && side < 4) colors[static_cast<std::size_t>(Tone::BorderTop) + side] = RColor::Empty;
    if (property == Color) colors[static_cast<std::size_t>(Tone::Text)] = RColor::Empty;
}

// Children inherit a size, not a share of one: what goes by the parent's becomes points as soon as it is
// said.
void CssBoxProperties::SetFontSize(std::string_view text) {
    const std::string_view written = FirstLength(text);
    const CssLength length(written);
    // A length that can't be read makes the text medium instead of leaving the size inherited.
    if (length.HasError()) return texts.Set(FontSize, "medium");
    const bool isRelative = text.ends_with('%') || text == "larger" || text == "smaller" ||
                            length.Unit() == CssUnit::Ems || length.Unit() == CssUnit::Ex;
    const CssBoxProperties* parent = GetParent();
    // "larger" below a parent of 11 points is stored as "13pt", so that children who inherit it
    // stay at 13 and don't grow to 15. Without a parent the text is stored as it was said, and
    // ActualFont() reckons it from the usual size.
    if (isRelative && parent != nullptr) {
        const double size = SizeOf(written.empty() ? text : written, *this, parent->ActualFont().Size());
        // A tenth is all that pages keep of it.
        return texts.Set(FontSize, Engine::Format("{0}pt", std::round(size * 10) / 10));
    }
    texts.Set(FontSize, written.empty() ? text : written);
}

// Bare numbers are ems, and per cent shares of one. Where nobody measures fonts an em is unknown, and what
// counts in it is passed over.
void CssBoxProperties::SetLineHeight(std::string_view text) {
    const CssLength length(text);
    // A bare "1.5" has no unit and so counts as an error here, which is why errors are taken for
    // ems.
    const bool countsEms = length.HasError() || length.IsPercentage() || length.Unit() == CssUnit::Ems ||
                           length.Unit() == CssUnit::Ex;
    if (countsEms && page->adapter == nullptr) return;
    // Per cent go by one em: with an em of 20 pixels, "120%" is stored as "24px". The em comes
    // from this box's own font, which therefore has to be settled by now; Cascade sees to that by
    // leaving line heights to the end.
    const double whole = length.IsPercentage() ? GetEmHeight() : 0;
    const double height = CssValueParser::ParseLength(text, whole, *this, CssUnit::Ems);
    texts.Set(LineHeight, Engine::Format("{0}px", height));
}

void CssBoxProperties::SetWithoutEms(CssProperty property, std::optional<std::string_view> text) {
    const CssLength length(text.value_or(""));
    // Only ems need the font here. Other units, and texts that are no length, such as "normal",
    // are stored as they are.
    if (length.HasError() || length.Unit() != CssUnit::Ems) return texts.Set(property, text);
    // As with line heights, nothing is stored without an adapter, and the value from before stays.
    if (page->adapter == nullptr) return;
    texts.Set(property, length.ConvertEmToPixels(GetEmHeight()).ToString());
}

void CssBoxProperties::SetCorners(std::string_view text) {
    const std::vector<std::string_view> radii = LengthsIn(text);
    // Tells which of the lengths each corner takes. "4px 8px" gives 4 to both upper corners and 8
    // to both lower ones. With three lengths the lower left corner keeps what it had; with none or
    // more than four, all of them do.
    const auto set = [&](std::size_t ne, std::size_t nw, std::size_t se, std::optional<std::size_t> sw) {
        texts.Set(CornerNeRadius, radii[ne]);
        texts.Set(CornerNwRadius, radii[nw]);
        texts.Set(CornerSeRadius, radii[se]);
        if (sw) texts.Set(CornerSwRadius, radii[*sw]);
    };
    switch (radii.size()) {
        case 1: return set(0, 0, 0, 0);
        case 2: return set(0, 0, 1, 1);
        case 3: return set(0, 1, 2, {});
        case 4: return set(0, 1, 2, 3);
        default: return;
    }
}

RPoint CssBoxProperties::FixedPlace() const {
    // Shares go by the size of the whole page here, not by the box around this one.
    return {CssValueParser::ParseLength(Get(Left), page->pageSize.width, *this),
            CssValueParser::ParseLength(Get(Top), page->pageSize.height, *this)};
}

RRect CssBoxProperties::ClientRectangle() const {
    return RRect::FromLTRB(ClientLeft(), ClientTop(), ClientRight(), ClientBottom());
}

double CssBoxProperties::AvailableWidth() const {
    // What is left for the content: a box 200 wide with borders of 1 and paddings of 10 on both
    // sides has 178.
    return size.width - ActualBorderLeftWidth() - ActualPaddingLeft() - ActualPaddingRight() -
           ActualBorderRightWidth();
}

void CssBoxProperties::SetContainingWidth(double width) {
    // A layout may set the same width again and again without losing what was worked out. A new
    // width drops all lengths, as shares of it are among them.
    if (width == containingWidth) return;
    containingWidth = width;
    lengths.reset();
}

const RFont& CssBoxProperties::ActualFont() const {
    if (font) return *font;
    const CssBoxProperties* parent = GetParent();
    // This goes up through the parents until one has a font; the topmost box starts from 11
    // points.
    const double parentSize = parent != nullptr ? parent->ActualFont().Size() : usualFontSize;
    const double points = SizeOf(Get(FontSize), *this, parentSize);
    // Boxes that say nothing new about the font share their parent's object, which spares a
    // search. The same texts alone aren't enough, because a relative size can give another number
    // here than at the parent.
    if (parent != nullptr && points == parentSize && texts.SharesInherited(parent->texts)) {
        font = parent->font;
        return *font;
    }
    std::string_view family = Get(FontFamily);
    if (family.empty()) family = "default";
    if (page->adapter != nullptr) {
        font = page->adapter->GetFont(family, points, StyleOf(*this));
    } else {
        font = std::make_shared<RFontImpl>(std::string(family), static_cast<float>(points), StyleOf(*this));
    }
    return *font;
}

template <class WorkOut>
double CssBoxProperties::Kept(Length length, const WorkOut& workOut) const {
    // The array is made on first need, so boxes that are never measured carry none. Not-a-number
    // marks what is still unknown, so a length of 0 counts as known and is kept.
    if (!lengths) {
        lengths = std::make_unique<Lengths>();
        lengths->fill(unknown);
    }
    double& kept = (*lengths)[static_cast<std::size_t>(length)];
    // `workOut` must not set a property or the containing width: both free the array that `kept`
    // points into.
    if (std::isnan(kept)) kept = workOut();
    return kept;
}

double CssBoxProperties::Share(Length length, CssProperty property) const {
    // Shares go by the width around the box even for upper and lower margins and paddings, as CSS
    // has it.
    return Kept(length, property, containingWidth);
}

// A new box says "0", "auto" or "normal", all of which are nothing.
double CssBoxProperties::Kept(Length length, CssProperty property, double hundredPercent) const {
    if (!texts.IsGiven(property)) return 0;
    return Kept(length, [&] { return CssValueParser::ParseLength(Get(property), hundredPercent, *this); });
}

double CssBoxProperties::ActualPaddingTop() const { return Share(Length::PaddingTop, PaddingTop); }
double CssBoxProperties::ActualPaddingRight() const { return Share(Length::PaddingRight, PaddingRight); }
double CssBoxProperties::ActualPaddingBottom() const { return Share(Length::PaddingBottom, PaddingBottom); }
double CssBoxProperties::ActualPaddingLeft() const { return Share(Length::PaddingLeft, PaddingLeft); }
// "auto" is no margin.
double CssBoxProperties::ActualMarginTop() const { return Share(Length::MarginTop, MarginTop); }
double CssBoxProperties::ActualMarginRight() const { return Share(Length::MarginRight, MarginRight); }
double CssBoxProperties::ActualMarginBottom() const { return Share(Length::MarginBottom, MarginBottom); }
double CssBoxProperties::ActualMarginLeft() const { return Share(Length::MarginLeft, MarginLeft); }
double CssBoxProperties::ActualTextIndent() const { return Share(Length::TextIndent, TextIndent); }

double CssBoxProperties::Border(Length length, CssProperty width, CssProperty style) const {
    // Without a line style there is no border, however wide it is said to be: "5px" with the style
    // "none" takes no room.
    if (!texts.IsGiven(style)) return 0;
    return Kept(length, [&] {
        const std::string_view line = Get(style);
        return line.empty() || line == "none" ? 0 : CssValueParser::GetActualBorderWidth(Get(width), *this);
    });
}
double CssBoxProperties::ActualBorderTopWidth() const {
    return Border(Length::BorderTop, BorderTopWidth, BorderTopStyle);
}
double CssBoxProperties::ActualBorderRightWidth() const {
    return Border(Length::BorderRight, BorderRightWidth, BorderRightStyle);
}
double CssBoxProperties::ActualBorderBottomWidth() const {
    return Border(Length::BorderBottom, BorderBottomWidth, BorderBottomStyle);
}
double CssBoxProperties::ActualBorderLeftWidth() const {
    return Border(Length::BorderLeft, BorderLeftWidth, BorderLeftStyle);
}

// Shares of a corner are taken of 0, so a radius in per cent leaves it square.
double CssBoxProperties::ActualCornerNw() const { return Kept(Length::CornerNw, CornerNwRadius, 0); }
double CssBoxProperties::ActualCornerNe() const { return Kept(Length::CornerNe, CornerNeRadius, 0); }
double CssBoxProperties::ActualCornerSe() const { return Kept(Length::CornerSe, CornerSeRadius, 0); }
double CssBoxProperties::ActualCornerSw() const { return Kept(Length::CornerSw, CornerSwRadius, 0); }
bool CssBoxProperties::IsRounded() const {
    return ActualCornerNe() > 0 || ActualCornerNw() > 0 || ActualCornerSe() > 0 || ActualCornerSw() > 0;
}

// Shares go by the height that the box has when this is first asked for; after that the result is
// kept.
double CssBoxProperties::ActualHeight() const { return Kept(Length::Height, Height, size.height); }
// Lines stand a little closer than the style says.
double CssBoxProperties::ActualLineHeight() const {
    // A 0 tells that no line height was given.
    if (!texts.IsGiven(LineHeight)) return 0;
    // The factor is the float nearest to 0.9, which is a trifle less: 20 pixels become about
    // 17.9999995.
    return Kept(Length::LineHeight, [&] {
        return CssValueParser::ParseLength(Get(LineHeight), size.height, *this) * static_cast<double>(0.9f);
    });
}

// One length counts for both ways.
double CssBoxProperties::Spacing(Length length, std::size_t which) const {
    if (!texts.IsGiven(BorderSpacing)) return 0;
    return Kept(length, [&] {
        const std::vector<std::string_view> gaps = LengthsIn(Get(BorderSpacing));
        // "4px 8px" gives 4 between columns and 8 between rows. With "4px" alone the second place
        // is brought back to the first, so both are 4.
        return gaps.empty() ? 0
                            : CssValueParser::ParseLength(gaps[std::min(which, gaps.size() - 1)], 1, *this);
    });
}
double CssBoxProperties::ActualBorderSpacingHorizontal() const {
    return Spacing(Length::SpacingHorizontal, 0);
}
double CssBoxProperties::ActualBorderSpacingVertical() const { return Spacing(Length::SpacingVertical, 1); }

double CssBoxProperties::ActualBackgroundGradientAngle() const {
    // Shares go by a full turn, so "25%" is 90 degrees. This one isn't kept but parsed at each
    // call.
    return CssValueParser::ParseNumber(Get(BackgroundGradientAngle), 360);
}

void CssBoxProperties::MeasureWordSpacing(RGraphics& graphics) {
    // Measured once for each box, so the font and the word spacing have to be final before the
    // first call. Not-a-number means that it hasn't been measured.
    if (!std::isnan(wordSpacing)) return;
    wordSpacing = ActualFont().GetWhitespaceWidth(graphics);
    const std::string_view text = Get(WordSpacing);
    if (text.empty() || text == "normal") return;
    // The style's length comes on top of the font's own space: a space of 4 pixels with "2px"
    // makes 6.
    wordSpacing += CssValueParser::ParseLength(text, 0, *this);
}

RColor CssBoxProperties::Kept(Tone tone, CssProperty property) const {
    RColor& kept = colors[static_cast<std::size_t>(tone)];
    // An empty colour stands for "not worked out yet", so a text that itself gives an empty one is
    // parsed again at each call.
    if (kept.IsEmpty()) kept = CssValueParser::ParseColor(Get(property));
    return kept;
}
RColor CssBoxProperties::ActualColor() const {
    const CssBoxProperties* parent = GetParent();
    RColor& kept = colors[static_cast<std::size_t>(Tone::Text)];
    // A box that shares its parent's inherited texts must have the same colour, so it takes the
    // finished one from there, up through as many parents as needed. Kept() then finds the slot
    // filled and parses nothing.
    if (kept.IsEmpty() && parent != nullptr && texts.SharesInherited(parent->texts)) {
        kept = parent->ActualColor();
    }
    return Kept(Tone::Text, Color);
}
RColor CssBoxProperties::ActualBackgroundColor() const {
    // Boxes without a background of their own are answered without parsing anything.
    return texts.IsGiven(BackgroundColor) ? Kept(Tone::Background, BackgroundColor) : RColor::Transparent;
}
RColor CssBoxProperties::ActualBackgroundGradient() const { return Kept(Tone::Gradient, BackgroundGradient); }
RColor CssBoxProperties::ActualBorderTopColor() const { return Kept(Tone::BorderTop, BorderTopColor); }
RColor CssBoxProperties::ActualBorderRightColor() const { return Kept(Tone::BorderRight, BorderRightColor); }
RColor CssBoxProperties::ActualBorderBottomColor() const {
    return Kept(Tone::BorderBottom, BorderBottomColor);
}
RColor CssBoxProperties::ActualBorderLeftColor() const { return Kept(Tone::BorderLeft, BorderLeftColor); }

// A shadow needs a colour above; one with colours on all four sides goes around the letters.
std::optional<RTextShadow> CssBoxProperties::TextShadows() const {
    const auto colored = [this](CssProperty side) { return !Trim(Get(side)).empty(); };
    // A shadow isn't copied to children but looked for upwards: the nearest box with an upper
    // colour decides, and its offsets are used together with it.
    if (!colored(TextShadowTopColor)) {
        const CssBoxProperties* parent = GetParent();
        return parent != nullptr ? parent->TextShadows() : std::nullopt;
    }
    const std::string color(Get(TextShadowTopColor));
    // If even one of the other sides has no colour, this is a plain shadow, moved by the upper
    // offsets, which may be negative.
    if (!colored(TextShadowRightColor) || !colored(TextShadowBottomColor) || !colored(TextShadowLeftColor)) {
        return RTextShadow{false, color, Offset(Find(TextShadowTopX)), Offset(Find(TextShadowTopY))};
    }
    float widest = 0;
    for (const CssProperty offset : {TextShadowTopX, TextShadowTopY, TextShadowRightX, TextShadowRightY,
                                     TextShadowBottomX, TextShadowBottomY}) {
        // The largest of these offsets serves for both directions, so 1, 2 and 1 make an edge of
        // 2. As `widest` begins at 0, negative offsets add nothing.
        widest = std::max(widest, Offset(Find(offset)));
    }
    return RTextShadow{true, color, widest, widest};
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
