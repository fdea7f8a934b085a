#include "liveops/html/style/StyleTexts.h"

#include <bit>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

std::size_t Word(CssProperty property) { return static_cast<std::size_t>(property) / 64; }
std::uint64_t Bit(CssProperty property) {
    return std::uint64_t{1} << static_cast<std::size_t>(property) % 64;
}

}  // namespace

bool PropertyTexts::IsGiven(CssProperty property) const { return given[Word(property)] & Bit(property); }

std::size_t PropertyTexts::Place(CssProperty property) const {
    const int before = std::popcount(given[Word(property)] & (Bit(property) - 1));
    return before + (Word(property) == 0 ? 0 : std::popcount(given[0]));
}

const std::string* PropertyTexts::Find(CssProperty property) const {
    return IsGiven(property) ? &texts[Place(property)] : nullptr;
}

void PropertyTexts::Set(CssProperty property, std::string_view text) {
    const std::size_t place = Place(property);
    if (IsGiven(property)) {
        texts[place] = text;
    } else {
        texts.emplace(texts.begin() + static_cast<std::ptrdiff_t>(place), text);
        given[Word(property)] |= Bit(property);
    }
}

void PropertyTexts::Remove(CssProperty property) {
    if (!IsGiven(property)) return;
    texts.erase(texts.begin() + static_cast<std::ptrdiff_t>(Place(property)));
    given[Word(property)] &= ~Bit(property);
}

const std::string* StyleTexts::FindGiven(CssProperty property) const {
    const bool isInherited = FactsOf(property).inheritance == Inheritance::Always;
    const PropertyTexts* const texts = isInherited ? inherited.get() : &own;
    return texts == nullptr ? nullptr : texts->Find(property);
}

std::optional<std::string_view> StyleTexts::Find(CssProperty property) const {
    const std::string* const text = FindGiven(property);
    return text == nullptr ? FactsOf(property).initial : std::optional<std::string_view>(*text);
}

void StyleTexts::Set(CssProperty property, std::optional<std::string_view> text) {
    const auto change = [&](PropertyTexts& texts) {
        text ? texts.Set(property, *text) : texts.Remove(property);
    };
    if (FactsOf(property).inheritance != Inheritance::Always) return change(own);
    if (!inherited) {
        inherited = std::make_shared<PropertyTexts>();
    } else if (inherited.use_count() > 1) {
        inherited = std::make_shared<PropertyTexts>(*inherited);
    }
    change(*inherited);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
