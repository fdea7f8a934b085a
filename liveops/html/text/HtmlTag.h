#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// An element as the page writes it. Names are in small letters, values are decoded.
class HtmlTag {
public:
    using AttributeMap = Engine::OrderedMap<std::string, std::string>;

    // Throws std::invalid_argument without a name.
    HtmlTag(std::string name, bool isSingle = false, AttributeMap attributes = {});

    const std::string& Name() const { return name; }
    // It has no content and needs no closing tag.
    bool IsSingle() const { return isSingle; }
    const AttributeMap& Attributes() const { return attributes; }

    bool HasAttribute(std::string_view attribute) const { return attributes.Contains(attribute); }
    // Nothing when the element doesn't write it; an attribute without a value is an empty text.
    std::optional<std::string_view> Find(std::string_view attribute) const;
    std::string_view Get(std::string_view attribute, std::string_view otherwise = {}) const {
        return Find(attribute).value_or(otherwise);
    }

private:
    std::string name;
    bool isSingle;
    AttributeMap attributes;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
