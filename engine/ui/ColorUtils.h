#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Math.h"

namespace Engine {

// The game's named colours, each a number with a byte for red, green and blue, and the ways between such
// numbers, colours and texts. Promised to other programs.
struct ColorUtils {
    static constexpr int LighterPurple = 0x898BE2;
    static constexpr int LightPurple = 0x5D6AF9;
    static constexpr int Purple = 0x4F5DF8;
    static constexpr int DarkPurple = 0x403AD0;
    static constexpr int LightBeige = 0xF3EAD8;
    static constexpr int Beige = LightBeige;
    static constexpr int DarkBeige = 0x584B42;
    static constexpr int Green = 0x22B915;

    static Color ColorFromHex(int aCol);
    // "#898BE2"
    static std::string ToRGBHex(Color c);
    static std::string ToRGBHex(int aCol) { return ToRGBHex(ColorFromHex(aCol)); }
    static std::uint8_t ToByte(float f) { return static_cast<std::uint8_t>(Clamp01(f) * 255); }
};

}  // namespace Engine
