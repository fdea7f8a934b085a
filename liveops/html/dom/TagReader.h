#pragma once

#include <string>
#include <string_view>

#include "liveops/html/text/HtmlTag.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What stands between < and >.
struct TagText {
    bool isClosing = false;
    // In small letters; empty when there is none.
    std::string name;
    // It ends with a slash, and so has no content.
    bool closesItself = false;
    std::string_view attributes;
};

TagText ReadTag(std::string_view content);

// name="value", name='value', name=value and name alone, which has an empty value. The later of two with one
// name counts.
HtmlTag::AttributeMap ReadAttributes(std::string_view text);

// Elements that never have content.
bool IsSingleTag(std::string_view name);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
