/*
 * Keeps declarations in a vector and, for each property, its place there, so that Set and Find
 * need no search.
 */
#include "liveops/html/css/CssBlock.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

void CssDeclarations::Set(CssProperty property, std::string_view value) {
    std::uint8_t& place = places[static_cast<std::size_t>(property)];
    if (place != 0) {
        declarations[place - 1].value = value;
    } else {
        declarations.push_back({property, std::string(value)});
        // The size after appending is the place counted from 1; it fits into a byte as long as
        // there are no more than 255 properties.
        place = static_cast<std::uint8_t>(declarations.size());
    }
}

void CssDeclarations::Merge(const CssDeclarations& later) {
    for (const Declaration& declaration : later) Set(declaration.property, declaration.value);
}

const std::string* CssDeclarations::Find(CssProperty property) const {
    const std::uint8_t place = places[static_cast<std::size_t>(property)];
    return place == 0 ? nullptr : &declarations[place - 1].value;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
