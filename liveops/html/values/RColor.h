#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A colour on a page: eight bits each of opacity, red, green and blue. The default one is empty, which is
// also how "transparent" reads.
class RColor {
public:
    constexpr RColor() = default;

    // Throws std::invalid_argument for a part outside of 0 to 255.
    static RColor FromArgb(int alpha, int red, int green, int blue);
    static RColor FromArgb(int red, int green, int blue) { return FromArgb(255, red, green, blue); }
    // For constants: 0xFF with red, green and blue behind it is opaque.
    static constexpr RColor FromBits(std::uint32_t argb) { return RColor(argb); }

    constexpr int A() const { return argb >> 24; }
    constexpr int R() const { return argb >> 16 & 0xFF; }
    constexpr int G() const { return argb >> 8 & 0xFF; }
    constexpr int B() const { return argb & 0xFF; }
    constexpr std::uint32_t Bits() const { return argb; }
    constexpr bool IsEmpty() const { return argb == 0; }

    friend constexpr bool operator==(RColor, RColor) = default;

    static const RColor Empty, Transparent, Black, White, WhiteSmoke, LightGray;

private:
    constexpr explicit RColor(std::uint32_t argb) : argb(argb) {}

    std::uint32_t argb = 0;
};

inline constexpr RColor RColor::Empty, RColor::Transparent;
inline constexpr RColor RColor::Black = FromBits(0xFF000000), RColor::White = FromBits(0xFFFFFFFF);
inline constexpr RColor RColor::WhiteSmoke = FromBits(0xFFF5F5F5), RColor::LightGray = FromBits(0xFFD3D3D3);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser

template <>
struct std::hash<VUV::Liveops::DynamicRenderer::HtmlParser::RColor> {
    std::size_t operator()(VUV::Liveops::DynamicRenderer::HtmlParser::RColor color) const noexcept {
        return color.Bits();
    }
};
