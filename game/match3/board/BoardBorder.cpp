#include "game/match3/board/BoardBorder.h"

#include "game/match3/board/BoardGrid.h"

namespace Rivoze::Source::Match3 {

void BorderTile::Init(const BoardGrid& grid, int x, int y) {
    // Left, up, right, down.
    constexpr std::array<Coord, 4> sides{{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};
    std::array<bool, 4> touches{};
    for (int side = 0; side < 4; ++side) touches[side] = !grid.IsOpen(x + sides[side].x, y + sides[side].y);
    const auto firstSide = [&](auto&& fits) {
        int side = 0;
        while (side < 3 && !fits(side)) ++side;
        return side;
    };
    std::size_t shape = std::ranges::count(touches, true);
    int turns = 0;
    if (shape == 1) turns = firstSide([&](int side) { return touches[side]; });
    if (shape == 3) turns = firstSide([&](int side) { return !touches[side]; });
    if (shape == 2) {
        if (touches[0] == touches[2]) {
            shape = 4;
            turns = touches[0] ? 1 : 0;
        } else {
            turns = firstSide([&](int side) { return !touches[side] && !touches[(side + 1) % 4]; });
        }
    }
    if (auto* renderer = Get<Engine::SpriteRenderer>()) {
        if (shape < spriteByNumTouching.size()) renderer->SetSprite(spriteByNumTouching[shape]);
        Object().SetLocalEulerAngles({0, 0, -90.0f * static_cast<float>(turns)});
    }
    constexpr std::array<Coord, 4> diagonals{{{1, 1}, {1, -1}, {-1, -1}, {-1, 1}}};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const auto [dx, dy] = diagonals[i];
        const bool closes = grid.IsOpen(x + dx, y) && grid.IsOpen(x, y + dy) && !grid.IsOpen(x + dx, y + dy);
        if (corners[i]) corners[i]->SetActive(closes);
    }
}

}  // namespace Rivoze::Source::Match3
