/*
 * Translates the style and attributes of one element into an ObjectConfig. Read takes the tag, has
 * ReadPlace work out size and position, and then adds what it finds in a fixed order: picture,
 * video, button, countdown. Words are left to ReadText, which makes a separate object that fills
 * its parent. Sizes and places stay texts such as "25%", which ObjectBuilder resolves later
 * against the real parent; the canvas serves here to turn fixed lengths into shares. Nothing is
 * kept between calls.
 */
#include "liveops/view/ObjectReader.h"

#include <algorithm>
#include <utility>

#include "engine/core/Format.h"
#include "liveops/html/css/CssLength.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using HtmlParser::CssBox;
using HtmlParser::CssLength;
using HtmlParser::CssProperty;
using enum HtmlParser::CssProperty;

std::string PerCent(float share) { return Engine::Format("{0}%", share * 100); }

// Of a length that a style gives, or none for "auto", "none" and blanks.
std::string Given(std::string_view text) {
    text = HtmlParser::Trim(text);
    return text == "auto" || text == "none" ? std::string() : std::string(text);
}

// How an element stands within the one around it is inherited, as far as texts and objects are concerned.
std::string_view VerticalAlignOf(const CssBox& box) {
    // Climbs until an element says something other than "baseline". The root's answer is taken as
    // it is, so callers must expect "baseline" too.
    const CssBox* at = &box;
    while (at->ParentBox() != nullptr && at->Get(VerticalAlign) == "baseline") at = at->ParentBox();
    return at->Get(VerticalAlign);
}

// "rotate(30deg)" turns with the clock.
float Rotation(std::string_view transform) {
    constexpr std::string_view rotate = "rotate(", unit = "deg)";
    const std::size_t start = transform.find(rotate);
    const std::size_t end = transform.find(unit, std::min(start, transform.size()));
    // Angles in other units than "deg" count as no rotation.
    if (start == std::string_view::npos || end == std::string_view::npos) return 0;
    const std::size_t from = start + rotate.size();
    // The sign is turned, since the engine's angles grow against the clock: "rotate(30deg)" gives
    // -30.
    return -static_cast<float>(HtmlParser::ReadNumber(transform.substr(from, end - from)).value_or(0));
}

// What the first braces hold.
std::string KeyIn(std::string_view source) {
    const std::size_t opening = source.find('{');
    const std::size_t closing = source.find('}', std::min(opening, source.size()));
    // One check covers both braces: without an opening one the search for the closing one starts
    // at the end and finds nothing. "url({card})" gives "card".
    if (closing == std::string_view::npos) return {};
    return std::string(source.substr(opening + 1, closing - opening - 1));
}

FontConfig ReadFont(const CssBox& box) {
    // A font of another class throws std::bad_cast here rather than being read wrongly.
    const auto& font = dynamic_cast<const HtmlParser::RFontImpl&>(box.ActualFont());
    return {font.FontFamily(), static_cast<float>(font.Size()), std::string(box.Get(Color)),
            font.Style() == HtmlParser::RFontStyle::Bold};
}

LabelConfig ReadLabel(const CssBox& box, std::string text) {
    LabelConfig label;
    label.text = std::move(text);
    label.font = ReadFont(box);
    // The fallbacks of both alignments are words that ObjectBuilder::StyleOf knows; "baseline"
    // isn't one of them and would cost the text its horizontal alignment too.
    label.horizontalAlignment = box.Get(TextAlign).empty() ? "left" : box.Get(TextAlign);
    const std::string_view vertical = VerticalAlignOf(box);
    label.verticalAlignment = vertical.empty() || vertical == "baseline" ? "top" : vertical;
    if (const auto shadow = box.TextShadows()) {
        label.textShadow = TextShadowConfig{shadow->outline, shadow->x, shadow->y, shadow->color};
    }
    return label;
}

std::optional<ButtonConfig> ReadButton(const CssBox& element) {
    if (!element.IsNamed("a") && !element.IsNamed("button")) return std::nullopt;
    ButtonConfig button;
    button.disabled = element.Disabled();
    button.name = element.GetAttribute("id");
    // The link counts only when the element's own call to action is blank.
    button.event = HtmlParser::Trim(element.DataCTA()).empty() ? element.HrefLink() : element.DataCTA();
    // Still a button, but with no action named.
    if (HtmlParser::Trim(button.event).empty()) return button;
    button.action = button.event.starts_with("http") ? "url" : "event";
    return button;
}

// All of these are needed: the tag, a "class" attribute, an "enddatetime", and some attribute
// whose value is "timer". A "span" that lacks one of them is an ordinary object.
std::optional<TimerConfig> ReadTimer(const CssBox& element) {
    if (!element.IsNamed("span") && !element.IsNamed("timer")) return std::nullopt;
    const auto& attributes = element.Tag()->Attributes();
    const bool isTimer = std::any_of(attributes.begin(), attributes.end(),
                                     [](const auto& attribute) { return attribute.second == "timer"; });
    const auto deadline = element.Tag()->Find("enddatetime");
    if (!isTimer || !deadline || !element.Tag()->HasAttribute("class")) return std::nullopt;
    // The label starts out blank; ObjectBuilder hands it to the Timer with the deadline.
    TimerConfig timer{ReadLabel(element, " "), std::string(*deadline)};
    // StyleOf then leaves the weight as the font has it, even within a bold element.
    timer.font.bold = false;
    return timer;
}

}  // namespace

ObjectConfig ObjectReader::Read(const CssBox& element) const {
    ObjectConfig object;
    object.tagName = element.Tag()->Name();
    ReadPlace(element, object);
    object.rotation = Rotation(element.Get(Transform));
    if (auto picture = ReadPicture(element)) object.components.emplace_back(std::move(*picture));
    if (element.IsNamed("source") && element.GetAttribute("type").find("video") != std::string_view::npos) {
        object.components.emplace_back(VideoConfig{std::string(element.Src())});
    }
    if (auto button = ReadButton(element)) object.components.emplace_back(std::move(*button));
    if (auto timer = ReadTimer(element)) object.components.emplace_back(std::move(*timer));
    return object;
}

ObjectConfig ObjectReader::ReadText(const CssBox& text, std::string content) {
    ObjectConfig object;
    // The style comes from the box in which the run begins, but the place is that of the whole
    // parent, without limits to its size.
    object.position = {"0%", "0%"};
    object.size = {"100%", "100%", {}, {}};
    object.components.emplace_back(ReadLabel(text, std::move(content)));
    return object;
}

void ObjectReader::ReadPlace(const CssBox& element, ObjectConfig& object) const {
    const auto size = [&](CssProperty property) {
        // An "auto" size fills the parent. ReadPicture asks the style again, because the "auto" is
        // lost here.
        return element.Get(property) == "auto" ? "100%" : std::string(element.Get(property));
    };
    object.size = {size(Width), size(Height), Given(element.Get(MaxWidth)), Given(element.Get(MaxHeight))};
    object.position = {Given(element.Get(Left)), Given(element.Get(Top))};
    // An element in the flow isn't laid out after its siblings. It keeps its left and top, and
    // ObjectBuilder centres it if these alignments say "center" or "middle".
    if (element.Get(Position) != "absolute") {
        object.horizontalAlign = element.Get(TextAlign);
        object.verticalAlign = VerticalAlignOf(element);
    } else if (element.Get(Left) == "0" && element.Get(Top) == "0" && element.Get(Right) == "0" &&
               element.Get(Bottom) == "0") {
        // Pinned to all four sides it fills the parent, whatever width and height say. This must
        // come before PlaceFromEnd, which would centre it instead.
        object.position = {"0%", "0%"};
        object.size.width = object.size.height = "100%";
    } else {
        // Of the parent. One at the top has the canvas for a parent, as those with sizes in vh and vw mostly
        // do.
        const auto share = [&](const std::string& text, float canvasLength) {
            const SizeLength length = ParseSize(text, canvas);
            // On a canvas 800 wide, a fixed width of 200 is a share of 0.25; a percentage is a
            // share already.
            return std::max(
                0.0f, length.type == SizeLength::Type::Fixed ? length.length / canvasLength : length.length);
        };
        object.position.x = PlaceFromEnd(element, Left, Right, share(object.size.width, canvas.width),
                                         std::move(object.position.x));
        object.position.y = PlaceFromEnd(element, Top, Bottom, share(object.size.height, canvas.height),
                                         std::move(object.position.y));
    }
    // Nothing leaves its parent at the right or below.
    const auto clip = [&](std::string& text, float start) {
        const SizeLength length = ParseSize(text, canvas);
        // At a left of 75%, a width of 50% is cut to 25%. Fixed lengths aren't cut.
        if (length.type == SizeLength::Type::Percentage && length.length > 0 && start + length.length > 1) {
            text = PerCent(1 - start);
        }
    };
    clip(object.size.width, object.position.X());
    clip(object.size.height, object.position.Y());
}

std::string ObjectReader::PlaceFromEnd(const CssBox& element, CssProperty start, CssProperty end, float size,
                                       std::string place) const {
    const std::string_view distance = element.Get(end);
    // Pinned to both sides it stands in the middle: a size of 0.4 gives 30%.
    if (element.Get(start) == "0" && distance == "0") return PerCent((1 - size) / 2);
    const CssLength length(distance);
    const bool isGiven = length.IsPercentage() || distance == "0";
    // The far side counts only when the near one is "auto", and only as a percentage or 0.
    // Otherwise the place that was passed in stays.
    if (!isGiven || element.Get(start) != "auto") return place;
    // A right of 10% and a width of 30% give a left of 60%.
    return PerCent(1 - static_cast<float>(length.Number()) - size);
}

std::optional<ImageConfig> ObjectReader::ReadPicture(const CssBox& element) const {
    const bool isPortrait = orientation == Orientation::Portrait;
    std::string source = Given(element.Get(BackgroundImage));
    if (source.empty()) {
        // A picture for one way of holding the screen is asked for only when there is none for
        // both.
        source = Given(element.Get(isPortrait ? BackgroundImagePortrait : BackgroundImageLandscape));
    }
    if (source.empty() && !element.IsNamed("img")) return std::nullopt;
    // Only an "img" gets here. If its source has no braces the key is empty, and ObjectBuilder
    // logs an error instead of showing a picture.
    if (source.empty()) source = element.Src();
    // The ratio is kept when the width is "auto" in portrait, or the height in landscape.
    // ObjectBuilder::SizeOf then derives the height from the width in both cases.
    return ImageConfig{KeyIn(source), element.Get(isPortrait ? Width : Height) == "auto",
                       source.ends_with(".gif")};
}

}  // namespace VUV::Liveops::DynamicRenderer
