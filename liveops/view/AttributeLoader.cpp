/*
 * Turns the names that a template uses into text, with one table per loader and another shared by
 * the whole process. A lookup tries the loader's own names, then the shared ones with its context,
 * and falls back to the name itself. Values are functions, so the text is worked out at each
 * lookup.
 */
#include "liveops/view/AttributeLoader.h"

#include <stdexcept>
#include <utility>

namespace VUV::Liveops::DynamicRenderer {

GlobalAttributeLoader& GlobalAttributeLoader::Instance() {
    static GlobalAttributeLoader instance;
    return instance;
}

std::string GlobalAttributeLoader::GetValue(const std::any& context, std::string_view attributeName) const {
    const auto attribute = attributes.find(attributeName);
    return attribute == attributes.end() ? std::string() : attribute->second(context);
}

void GlobalAttributeLoader::RegisterAttribute(const std::string& attributeName, Value value) {
    // An empty name or function is dropped silently, so GetValue can call whatever it finds.
    if (!attributeName.empty() && value) attributes[attributeName] = std::move(value);
}

AttributeLoader::AttributeLoader(std::any context,
                                 const Engine::OrderedMap<std::string, std::string>& attributes)
    : context(std::move(context)) {
    for (const auto& [name, text] : attributes) RegisterAttribute(name, [text = text] { return text; });
}

bool AttributeLoader::Exists(std::string_view attributeName) const {
    return attributes.contains(attributeName) || GlobalAttributeLoader::Instance().Exists(attributeName);
}

std::string AttributeLoader::GetValue(const std::string& attributeName) const {
    const auto own = attributes.find(attributeName);
    if (own != attributes.end()) return own->second();
    const GlobalAttributeLoader& global = GlobalAttributeLoader::Instance();
    // Existence is asked first, because the shared GetValue returns an empty text for an unknown
    // name as well.
    return global.Exists(attributeName) ? global.GetValue(context, attributeName) : attributeName;
}

void AttributeLoader::RegisterAttribute(const std::string& attributeName, Value value) {
    // A failed emplace leaves the earlier entry as it was. Only own names count as taken, so a
    // shared name can be overridden here.
    if (!attributes.emplace(attributeName, std::move(value)).second) {
        throw std::invalid_argument("There is an attribute " + attributeName + " already");
    }
}

}  // namespace VUV::Liveops::DynamicRenderer
