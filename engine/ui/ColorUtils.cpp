/*
 * Turns packed numbers into colours and colours into hex texts.
 */
#include "engine/ui/ColorUtils.h"

#include "engine/core/Format.h"

namespace Engine {

Color ColorUtils::ColorFromHex(int aCol) {
    // The mask drops whatever lies above the wanted byte.
    const auto part = [aCol](int bits) { return static_cast<float>(aCol >> bits & 0xFF) / 255; };
    return {part(16), part(8), part(0)};
}

std::string ColorUtils::ToRGBHex(Color c) {
    return Format("#{0:X2}{1:X2}{2:X2}", ToByte(c.r), ToByte(c.g), ToByte(c.b));
}

}  // namespace Engine
