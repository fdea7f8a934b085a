#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "liveops/core/assets/IAssetLoader.h"

namespace VUV::Liveops::DynamicRenderer {

// What an offer's template wants to see on the screen, as plain records. Sizes and places stay as the
// template writes them, until somebody knows how large the screen is.

// Of the parent's upper left corner, in per cent of the parent; empty when not given.
struct PositionConfig {
    std::string x, y;

    // As shares; less than 0 when not given.
    float X() const;
    float Y() const;
};

// A share of the parent, or a length in pixels.
struct SizeLength {
    enum class Type { Percentage, Fixed };
    Type type = Type::Percentage;
    // Less than 0 when nothing was given that can be used.
    float length = -1;

    friend bool operator==(const SizeLength&, const SizeLength&) = default;
};

// "50%", "20vh", "30vw"; empty when not given.
struct SizeConfig {
    std::string width, height, maxWidth, maxHeight;
};

struct Viewport {
    float width = 0, height = 0;
};
SizeLength ParseSize(std::string_view text, const Viewport& viewport);

struct TextShadowConfig {
    bool outline = false;
    float x = 0, y = 0;
    std::string color;
};

struct FontConfig {
    // Also the key of the font among the offer's assets.
    std::string family;
    float size = 0;
    std::string color;
    bool bold = false;
};

struct LabelConfig {
    FontConfig font;
    std::optional<TextShadowConfig> textShadow;
    std::string text;
    std::string verticalAlignment, horizontalAlignment;
};

// A text that counts down.
struct TimerConfig : LabelConfig {
    std::string endDateTime;
};

struct ImageConfig {
    // The key of the picture among the offer's assets; empty when the template names none.
    std::string location;
    // As high as the picture's shape wants it.
    bool keepRatio = false;
    bool isGif = false;
};

struct ButtonConfig {
    // "url" or "event", and which; both absent for a button without a purpose.
    std::string action, event;
    bool disabled = false;
    std::string name;
};

struct VideoConfig {
    std::string url;
};

using ComponentConfig = std::variant<ImageConfig, VideoConfig, ButtonConfig, TimerConfig, LabelConfig>;

struct ObjectConfig {
    std::string tagName;
    PositionConfig position;
    SizeConfig size;
    // In degrees, against the clock.
    float rotation = 0;
    // "middle" and "center" centre it within its parent.
    std::string verticalAlign, horizontalAlign;
    std::vector<ComponentConfig> components;
    std::vector<ObjectConfig> objects;
};

struct DynamicViewConfig {
    std::vector<ObjectConfig> objects;

    // Each once, in the order in which they are met.
    std::vector<Core::AssetLoader::AssetKeyType> GetRequiredAssets() const;
};

}  // namespace VUV::Liveops::DynamicRenderer
