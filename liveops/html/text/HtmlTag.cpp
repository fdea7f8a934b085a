/*
 * Builds an element, refusing one without a name, and looks up its attributes without copying
 * their values.
 */
#include "liveops/html/text/HtmlTag.h"

#include <stdexcept>
#include <utility>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

HtmlTag::HtmlTag(std::string name, bool isSingle, AttributeMap attributes)
    : name(std::move(name)),
      isSingle(isSingle),
      attributes(std::move(attributes)) {
    // The parameter has been moved from by now, so the member is what must be checked.
    if (this->name.empty()) throw std::invalid_argument("name");
}

std::optional<std::string_view> HtmlTag::Find(std::string_view attribute) const {
    const std::string* value = attributes.Find(attribute);
    // The view points at the stored value, so it must not outlive this element.
    return value == nullptr ? std::nullopt : std::optional<std::string_view>(*value);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
