#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"

namespace Engine {

struct TextStyle;

// A text freed of its marks, and what these say about its parts.
struct MarkedText {
    // From one code point up to the next span.
    struct Span {
        std::size_t from = 0;
        int weight = 0;
        float size = 1;        // times the style's
        float lineHeight = 1;  // times the style's
        std::optional<Color> color;
        Name picture;  // stands in the place of one code point
    };
    static constexpr char32_t pictureMark = 0xFFFC;

    MarkedText(std::string_view text, const TextStyle& style);

    std::u32string plain;
    std::vector<Span> spans;  // the first begins with the text
};

}  // namespace Engine
