/*
 * Builds the scene objects of an offer from its configs. Build measures an object with SizeOf,
 * places it from the upper left corner of its parent, adds its components through the Add overload
 * for each kind, and then does the same for its children, with its own size as that of their
 * parent. Texts and videos get child objects laid over the object. Pictures must have been loaded
 * before, since both SizeOf and Add look them up in the asset loader. A component that can't be
 * made is logged and left out, while its object and the children remain.
 */
#include "liveops/view/ObjectBuilder.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/draw/Sprites.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "liveops/html/css/CssValueParser.h"
#include "liveops/view/Timer.h"
#include "liveops/view/VideoPlayer.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using Engine::SceneObject;
using Engine::Vec2;

constexpr Engine::Spot upperLeft{0, 1};

// None for what isn't a color, so that each caller can choose its own default. Parts of 0 to 255
// become shares of 1: 51 gives 0.2.
std::optional<Engine::Color> ReadColor(std::string_view text) {
    const HtmlParser::RColor color = HtmlParser::CssValueParser::ParseColor(text);
    if (color.IsEmpty()) return std::nullopt;
    const auto share = [](int part) { return static_cast<float>(part) / 255; };
    return Engine::Color{share(color.R()), share(color.G()), share(color.B()), share(color.A())};
}

// In whole units, of a parent that is so long; 0 when nothing was given.
float LengthOf(const SizeLength& size, float parentLength) {
    if (size.length <= 0) return 0;
    // What isn't fixed is a share of the parent: 0.5 of 333 gives 166, with the fraction cut off.
    return std::trunc(size.type == SizeLength::Type::Fixed ? size.length : size.length * parentLength);
}

template <class Value>
struct Word {
    std::string_view name;
    Value value;
};
constexpr std::array<Word<Engine::TextAlign>, 3> horizontals{{{"left", Engine::TextAlign::Left},
                                                              {"center", Engine::TextAlign::Center},
                                                              {"right", Engine::TextAlign::Right}}};
constexpr std::array<Word<Engine::TextAnchor>, 3> verticals{{{"top", Engine::TextAnchor::Top},
                                                             {"middle", Engine::TextAnchor::Middle},
                                                             {"bottom", Engine::TextAnchor::Bottom}}};

template <class Value, std::size_t count>
std::optional<Value> ValueOf(const std::array<Word<Value>, count>& words, std::string_view name) {
    const auto word =
        std::find_if(words.begin(), words.end(), [&](const auto& each) { return each.name == name; });
    return word == words.end() ? std::nullopt : std::optional(word->value);
}

// Buttons are called by their ids.
std::string NameOf(const ObjectConfig& config) {
    // The first button with a name decides, even a disabled one, which gets no Button component
    // later.
    for (const ComponentConfig& component : config.components) {
        const ButtonConfig* const button = std::get_if<ButtonConfig>(&component);
        if (button != nullptr && !button->name.empty()) return button->name;
    }
    return "Object";
}

SceneObject& AddOver(SceneObject& object, const std::string& name, Vec2 shift = {}) {
    SceneObject& over = object.AddChild(name);
    // Opposite sides get opposite signs, so the child keeps the size of the object and only slides
    // by the shift.
    over.Add<Engine::UiRect>().Fill({shift.x, -shift.y, -shift.x, shift.y});
    return over;
}

}  // namespace

SceneObject& ObjectBuilder::Build(const ObjectConfig& config, SceneObject& parent, Vec2 parentSize) {
    const Vec2 size = SizeOf(config, parentSize);
    // A negative place counts as 0, so nothing starts to the left of its parent or above it.
    Vec2 corner{std::trunc(std::max(0.0f, config.position.X()) * parentSize.x),
                std::trunc(std::max(0.0f, config.position.Y()) * parentSize.y)};
    // Centring overrides the place just found. ObjectReader names an alignment only for elements
    // that aren't placed absolutely. In a parent 400 wide, an object of 100 starts at 150.
    if (config.horizontalAlign == "center") corner.x = (parentSize.x - size.x) / 2;
    if (config.verticalAlign == "middle") corner.y = (parentSize.y - size.y) / 2;

    SceneObject& object = parent.AddChild(NameOf(config));
    auto& rect = object.Add<Engine::UiRect>();
    // The place is counted down from the parent's top while the engine's y runs up, hence the
    // minus below. Half the size is added to get from the corner to the middle: a corner at 10, 20
    // and a size of 100 by 40 give 60, -40.
    rect.SetAnchor(upperLeft);
    rect.SetSize(size);
    // It turns about its middle.
    rect.SetAnchoredPosition({corner.x + size.x / 2, -corner.y - size.y / 2});
    if (config.rotation != 0) object.SetLocalEulerAngles({0, 0, config.rotation});

    // Components come before the children, so a label or video of the object is added ahead of the
    // objects within it.
    for (const ComponentConfig& component : config.components) {
        std::visit([&](const auto& each) { Add(each, object); }, component);
    }
    for (const ObjectConfig& child : config.objects) Build(child, object, size);
    return object;
}

// One that is too large for what it may be keeps its shape.
Vec2 ObjectBuilder::SizeOf(const ObjectConfig& config, Vec2 parentSize) const {
    // Lengths in vh and vw are measured by the whole canvas, even deep in the tree, while
    // percentages go by the parent.
    const Viewport viewport{canvasSize.x, canvasSize.y};
    const auto length = [&](const std::string& text, float parentLength) {
        return LengthOf(ParseSize(text, viewport), parentLength);
    };
    Vec2 size{length(config.size.width, parentSize.x), length(config.size.height, parentSize.y)};
    for (const ComponentConfig& component : config.components) {
        const ImageConfig* const image = std::get_if<ImageConfig>(&component);
        // Without a loader, or with a picture it doesn't have, the height from the template stays.
        if (image == nullptr || !image->keepRatio || !options.assetLoader) continue;
        if (const auto* name = options.assetLoader->GetAsset<Engine::Name>(image->location)) {
            const Vec2 picture = Engine::Sprites::Current().Get(*name).size;
            // The width leads and the height of the template is replaced: 300 wide with a picture
            // of 200 by 100 makes 150.
            size.y = std::trunc(size.x * picture.y / picture.x);
        }
    }
    // A limit of 0 is none. The height is limited first and the width then on the result, which
    // can only shrink it further, so both limits hold: 400 by 300 with a highest of 150 becomes
    // 200 by 150, and with a widest of 100 then 100 by 75. Neither division meets a zero, as the
    // side divided by is larger than a limit above 0.
    const float highest = length(config.size.maxHeight, parentSize.y);
    if (highest > 0 && highest < size.y) size = {std::trunc(size.x / size.y * highest), highest};
    const float widest = length(config.size.maxWidth, parentSize.x);
    if (widest > 0 && widest < size.x) size = {widest, std::trunc(size.y / size.x * widest)};
    return size;
}

// The checks run from what can't be shown at all to what wasn't loaded. Whichever fails, the
// object stays without a picture but keeps its size.
void ObjectBuilder::Add(const ImageConfig& image, SceneObject& object) {
    if (image.isGif) return options.logger->LogError("Create gif is not implemented");
    if (image.location.empty()) {
        return options.logger->LogError("[DynamicRender] error while creating image: null config data");
    }
    const auto* const picture =
        options.assetLoader ? options.assetLoader->GetAsset<Engine::Name>(image.location) : nullptr;
    if (picture == nullptr) {
        return options.logger->LogError("[DynamicRender] cannot find image on asset cache");
    }
    object.Add<Engine::Image>().SetSprite(*picture);
}

void ObjectBuilder::Add(const VideoConfig& video, SceneObject& object) {
    // A child of its own takes the scale, which would otherwise stretch the other things on the
    // object too.
    SceneObject& panel = AddOver(object, "Panel");
    panel.SetLocalScale({2.1f, 1.4f, 1});
    panel.Add<Engine::Image>().SetColor(Engine::Color{}.WithAlpha(0));
    panel.Add<VideoPlayer>().Play(video.url);
}

void ObjectBuilder::Add(const ButtonConfig& button, SceneObject& object) {
    // The object still shows its picture and texts; it just can't be pressed.
    if (button.disabled)
        return options.logger->LogInfo("[DynamicRender] button {name} disabled", button.name);
    DynamicControllerCTAArgs args;
    args.action = button.action;
    args.event = button.event;
    // The listener holds copies of the callback and the arguments, so it depends neither on this
    // builder nor on the config once the view stands.
    object.Add<Engine::Button>().onClick.AddListener([onCTA = options.onCTA, args] {
        if (onCTA) onCTA(args);
    });
}

void ObjectBuilder::Add(const TimerConfig& timer, SceneObject& object) {
    const Engine::Clock& clock = Engine::Clock::Current();
    std::optional<Engine::DateTime> deadline = Engine::ParseDate(timer.endDateTime);
    // Offers end everywhere at once.
    if (deadline && deadline->kind == Engine::DateTimeKind::Unspecified)
        deadline->kind = Engine::DateTimeKind::Utc;
    // A date that can't be read is treated like one that is over: no label is made. The deadline
    // goes through byOwnClock for this comparison only.
    if (!deadline || options.countdown.byOwnClock(clock.ToUtc(*deadline)) <= clock.UtcNow()) {
        return options.logger->LogInfo("[DynamicRender] time config expired: {date}", timer.endDateTime);
    }
    Engine::Label& label = AddText(timer, object, "timer");
    // The timer sits on the label's object and gets the deadline in UTC without byOwnClock
    // applied, with the countdown options beside it.
    label.Object().Add<Timer>().Initialize(clock.ToUtc(*deadline), label, options.countdown);
}

void ObjectBuilder::Add(const LabelConfig& label, SceneObject& object) { AddText(label, object, "label"); }

Engine::Label& ObjectBuilder::AddText(const LabelConfig& config, SceneObject& object,
                                      const std::string& name) {
    // The whole text is looked up as a name: with an attribute "price 1" of "$4.99", a label
    // "price 1" shows "$4.99". A text that names no attribute is shown as it is.
    const bool isCalled = options.attributeLoader && options.attributeLoader->Exists(config.text);
    const std::string text = isCalled ? options.attributeLoader->GetValue(config.text) : config.text;
    const Engine::TextStyle style = StyleOf(config);
    const auto add = [&](SceneObject& over, const Engine::TextStyle& look) -> Engine::Label& {
        auto& label = over.Add<Engine::Label>();
        label.SetStyle(look);
        label.SetText(text);
        return label;
    };
    // The shadow is a second label with the same text, added first so that it lies behind. An
    // outline needs none, as StyleOf makes it an edge of the letters.
    if (config.textShadow && !config.textShadow->outline) {
        // The template counts y downwards and the engine upwards, hence the minus: 2 and 3 become
        // 4 and -6.
        const Vec2 shift{config.textShadow->x * 2, -config.textShadow->y * 2};
        Engine::TextStyle shadow = style;
        shadow.color = ReadColor(config.textShadow->color).value_or(Engine::Color{0, 0, 0, 0.5f});
        // Any edge here comes from the font's own style, since StyleOf sets one only for outlines.
        shadow.edge.reset();
        add(AddOver(object, "shadow", shift), shadow);
    }
    return add(AddOver(object, name), style);
}

// Starts from the style loaded for the font family, or a default one, and overrides what the
// template decides. What isn't set here stays as the font has it.
Engine::TextStyle ObjectBuilder::StyleOf(const LabelConfig& config) const {
    const auto* const font =
        options.assetLoader ? options.assetLoader->GetAsset<Engine::TextStyle>(config.font.family) : nullptr;
    Engine::TextStyle style = font != nullptr ? *font : Engine::TextStyle();
    // At least 1, which also keeps the division for the edge below from meeting a zero.
    style.size = std::max(1.0f, std::trunc(config.font.size));
    // Whatever its box, all of a text is seen. None of it is a mark: it may be a player's name.
    style.smallestSize = 1;
    style.wrapsFirst = true;
    style.marks = false;
    // A font that is heavier already keeps its weight.
    if (config.font.bold) style.weight = std::max(style.weight, 800);
    style.color = ReadColor(config.font.color).value_or(style.color);
    if (config.textShadow && config.textShadow->outline) {
        style.edge = ReadColor(config.textShadow->color).value_or(Engine::Color{0, 0, 0});
        // The edge is a share of the letter size, and at least 2 units wide: at size 40, an x of 3
        // gives 0.075 and an x of 1 gives 0.05.
        style.edgeWidth = std::max(2.0f, config.textShadow->x) / style.size;
    }
    const auto horizontal = ValueOf(horizontals, config.horizontalAlignment);
    const auto vertical = ValueOf(verticals, config.verticalAlignment);
    if (!horizontal || !vertical) {
        options.logger->LogWarning(
            "Unsupported combination of horizontal ({h}) and vertical ({v}) alignment values. Defaulting to "
            "left and "
            "center (upper left in Dezo). Supported values are: left, center, and right for horizontal; top, "
            "middle, "
            "and bottom for vertical.",
            config.horizontalAlignment, config.verticalAlignment);
    }
    // Both words must be known, or neither is used: "justify" with "middle" ends up left and top,
    // not left and middle.
    const bool isKnown = horizontal && vertical;
    style.align = isKnown ? *horizontal : Engine::TextAlign::Left;
    style.anchor = isKnown ? *vertical : Engine::TextAnchor::Top;
    return style;
}

}  // namespace VUV::Liveops::DynamicRenderer
