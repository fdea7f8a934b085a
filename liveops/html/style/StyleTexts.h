#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "liveops/html/css/CssPropertyFacts.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// The texts of those properties that were given one, close together.
class PropertyTexts {
public:
    const std::string* Find(CssProperty property) const {
        return IsGiven(property) ? &texts[Place(property)] : nullptr;
    }
    void Set(CssProperty property, std::string_view text);
    void Remove(CssProperty property);

private:
    static std::size_t Word(CssProperty property) { return static_cast<std::size_t>(property) / 64; }
    static std::uint64_t Bit(CssProperty property) {
        return std::uint64_t{1} << static_cast<std::size_t>(property) % 64;
    }
    bool IsGiven(CssProperty property) const { return given[Word(property)] & Bit(property); }
    // How many of the properties before it were given a text.
    std::size_t Place(CssProperty property) const;

    std::array<std::uint64_t, 2> given{};
    std::vector<std::string> texts;
};

// What a box's style says about each property, as it is written. Most boxes say little: they keep only what
// isn't as on every new box, and share with their parent what they inherit until they say otherwise. Layout
// asks so often that asking stands here, where compilers see which property is meant.
class StyleTexts {
public:
    // Absent reads as empty here, and as nothing below.
    std::string_view Get(CssProperty property) const { return Find(property).value_or(std::string_view()); }
    std::optional<std::string_view> Find(CssProperty property) const {
        const std::string* const text = FindGiven(property);
        return text == nullptr ? FactsOf(property).initial : std::optional<std::string_view>(*text);
    }
    // Whether the box, or one that it inherits from, says anything but what every new box does.
    bool IsGiven(CssProperty property) const { return FindGiven(property) != nullptr; }

    void Set(CssProperty property, std::optional<std::string_view> text);

    // Takes what children take from their parent, or all that another box says.
    void Inherit(const StyleTexts& from, bool everything = false) {
        inherited = from.inherited;
        if (everything) own = from.own;
    }
    // Whether both say the same about all that is inherited, as far as can be told at a glance.
    bool SharesInherited(const StyleTexts& other) const { return inherited == other.inherited; }

private:
    const std::string* FindGiven(CssProperty property) const {
        const bool isInherited = FactsOf(property).inheritance == Inheritance::Always;
        const PropertyTexts* const texts = isInherited ? inherited.get() : &own;
        return texts == nullptr ? nullptr : texts->Find(property);
    }

    std::shared_ptr<PropertyTexts> inherited;
    PropertyTexts own;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
