/*
 * Finds a property by name through a map that is made from the table of facts at the first call.
 */
#include "liveops/html/css/CssProperty.h"

#include <unordered_map>

#include "liveops/html/css/CssPropertyFacts.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

std::optional<CssProperty> FindCssProperty(std::string_view name) {
    static const auto byName = [] {
        std::unordered_map<std::string_view, CssProperty> names;
        // The keys are views of the table's literals, so they stay valid as long as the program
        // runs.
        for (const CssPropertyFacts& facts : Detail::properties) names.emplace(facts.name, facts.property);
        return names;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
