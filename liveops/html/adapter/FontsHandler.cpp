/*
 * Finds fonts by family, size and style, and makes them through the adapter when first asked for.
 * Family names go through ToSmall both when stored and when looked up, so that the keys agree.
 */
#include "liveops/html/adapter/FontsHandler.h"

#include <stdexcept>

#include "liveops/html/adapter/RAdapter.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

bool FontsHandler::IsFontExists(std::string_view family) const {
    const std::string name = ToSmall(family);
    if (existingFontFamilies.contains(name)) return true;
    const auto mapping = fontsMapping.find(name);
    // Only one step is followed: a mapping to a family that is itself only mapped doesn't count.
    return mapping != fontsMapping.end() && existingFontFamilies.contains(mapping->second);
}

void FontsHandler::AddFontFamily(std::string_view family) {
    if (family.empty()) throw std::invalid_argument("family");
    existingFontFamilies.insert(ToSmall(family));
}

void FontsHandler::AddFontFamilyMapping(std::string_view fromFamily, std::string_view toFamily) {
    if (fromFamily.empty()) throw std::invalid_argument("fromFamily");
    if (toFamily.empty()) throw std::invalid_argument("toFamily");
    fontsMapping[ToSmall(fromFamily)] = ToSmall(toFamily);
}

RFontPtr FontsHandler::GetCachedFont(std::string_view family, double size, RFontStyle style) {
    std::string name = ToSmall(family);
    // A family that exists itself goes before its mapping.
    if (!existingFontFamilies.contains(name)) {
        if (const auto mapping = fontsMapping.find(name); mapping != fontsMapping.end()) {
            name = mapping->second;
        }
    }
    RFontPtr& font = fontsCache[{name, size, style}];
    if (!font) font = adapter.CreateFont(name, size, style);
    // Better a thin letter than none.
    if (!font) font = adapter.CreateFont(name, size, RFontStyle::Regular);
    return font;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
