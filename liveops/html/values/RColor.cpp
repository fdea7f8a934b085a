/*
 * Packs four checked parts into one 32-bit number, opacity in the highest byte.
 */
#include "liveops/html/values/RColor.h"

#include <initializer_list>
#include <stdexcept>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

RColor RColor::FromArgb(int alpha, int red, int green, int blue) {
    for (const int part : {alpha, red, green, blue}) {
        if (part < 0 || part > 255) throw std::invalid_argument("InvalidEx2BoundArgument");
    }
    // 255 << 24 is too large for a signed int, hence the cast. 255, 1, 2, 3 give 0xFF010203.
    return RColor(static_cast<std::uint32_t>(alpha) << 24 | red << 16 | green << 8 | blue);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
