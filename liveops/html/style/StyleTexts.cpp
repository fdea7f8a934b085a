#include "liveops/html/style/StyleTexts.h"

#include <bit>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

std::size_t PropertyTexts::Place(CssProperty property) const {
    const int before = std::popcount(given[Word(property)] & (Bit(property) - 1));
    return before + (Word(property) == 0 ? 0 : std::popcount(given[0]));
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
