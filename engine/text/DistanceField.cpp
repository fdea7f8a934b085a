#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

namespace Engine {
namespace {

// The squared distance of each pixel from the nearest piece of outline, as far as anybody cares.
class Distances {
public:
    Distances(int width, int height, int reach)
        : width(width),
          height(height),
          reach(reach),
          squares(static_cast<std::size_t>(width) * height, static_cast<float>(reach * reach)) {}

    // A pixel's share of the outline: a short straight piece through a point, across a direction.
    void Add(int x, int y, Vec2 point, Vec2 across) {
        constexpr float halfLength = 0.6f;
        const Vec2 along{-across.y, across.x};
        const int left = std::max(x - reach, 0), right = std::min(x + reach, width - 1);
        for (int row = std::max(y - reach, 0); row <= std::min(y + reach, height - 1); ++row) {
            float* nearest = &squares[static_cast<std::size_t>(row) * width];
            const float dy = static_cast<float>(row) - point.y;
            for (int column = left; column <= right; ++column) {
                const float dx = static_cast<float>(column) - point.x;
                const float past = dx * along.x + dy * along.y;
                const float beside = past - std::min(std::max(past, -halfLength), halfLength);
                const float off = dx * across.x + dy * across.y;
                nearest[column] = std::min(nearest[column], off * off + beside * beside);
            }
        }
    }
    float At(std::size_t pixel) const { return std::sqrt(squares[pixel]); }

private:
    int width, height, reach;
    std::vector<float> squares;
};

}  // namespace

std::vector<std::uint8_t> DistancesFromOutline(const Coverage& shape, int reach) {
    Distances distances(shape.width, shape.height, reach);
    for (int y = 0; y < shape.height; ++y) {
        for (int x = 0; x < shape.width; ++x) {
            const int covered = shape.From(x, y);
            const int left = shape.From(x - 1, y), right = shape.From(x + 1, y);
            const int up = shape.From(x, y - 1), down = shape.From(x, y + 1);
            // The outline runs through pixels that are partly covered, and between full and empty ones.
            const bool isPart = covered > 0 && covered < 255;
            if (!isPart && (covered == 0 || std::min({left, right, up, down}) > 0)) continue;
            const auto corners = [&](int dx, int dy) { return shape.From(x + dx, y + dy); };
            const Vec2 inwards{static_cast<float>(2 * (right - left) + corners(1, -1) + corners(1, 1) -
                                                  corners(-1, -1) - corners(-1, 1)),
                               static_cast<float>(2 * (down - up) + corners(-1, 1) + corners(1, 1) -
                                                  corners(-1, -1) - corners(1, -1))};
            const float steepness = inwards.Length();
            if (steepness == 0) continue;
            const Vec2 across = inwards / steepness;
            const float away = 0.5f - static_cast<float>(covered) / 255;
            distances.Add(x, y, Vec2{static_cast<float>(x), static_cast<float>(y)} + across * away, across);
        }
    }

    std::vector<std::uint8_t> field(shape.pixels.size());
    for (std::size_t i = 0; i < field.size(); ++i) {
        const float distance = distances.At(i) * 128 / static_cast<float>(reach);
        field[i] = static_cast<std::uint8_t>(shape.pixels[i] > 127 ? std::min(128 + distance, 255.0f)
                                                                   : 128 - distance);
    }
    return field;
}

}  // namespace Engine
