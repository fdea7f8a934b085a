/*
 * Writes a colour as eight hexadecimal digits after a '#', with each share held within 0 to 1 and
 * rounded: 0.5 gives 127.5, then 128, so 80.
 */
#include "engine/data/WriteColor.h"

#include <cmath>
#include <cstdio>
#include <nlohmann/json.hpp>

namespace Engine {

Json WriteTo(const Color& color) {
    const auto part = [](float share) { return static_cast<unsigned>(std::lround(Clamp01(share) * 255)); };
    char text[sizeof("#RRGGBBAA")];
    std::snprintf(text, sizeof(text), "#%02X%02X%02X%02X", part(color.r), part(color.g), part(color.b),
                  part(color.a));
    return text;
}

}  // namespace Engine
