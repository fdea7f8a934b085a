#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// One bit of 64 for a name. All names around an element add up to a few bits; a rule that asks for a bit that
// isn't among them asks for a name that isn't there.
inline std::uint64_t HintOf(std::string_view name) {
    return std::uint64_t{1} << std::hash<std::string_view>()(name) % 64;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
