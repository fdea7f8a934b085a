#pragma once

#include <algorithm>
#include <numeric>
#include <optional>
#include <vector>

#include "engine/core/Random.h"
#include "game/utils/IndexUtil.h"
#include "game/utils/ObjectCounter.h"

namespace Rivoze::Global::Utils {

// Lays pieces on a grid so that no two neighbours are equal, and none is used too often: the backs of a
// raid's cards, say. Only cells side by side are neighbours. Promised to other programs.
template <class T>
class UniqueCardinalNeighborMatrix {
public:
    // A limit of 0 is none.
    UniqueCardinalNeighborMatrix(int width, int height, std::vector<T> pieces, int pieceCountLimit = 0)
        : width(width),
          height(height),
          pieces(std::move(pieces)),
          pieceCountLimit(pieceCountLimit) {}

    // Goes from cell to cell as it comes. After ten cells that nothing fits it gives up, unless it may put
    // anything there.
    bool BuildMatrix(bool tolerateFailure) {
        cells.assign(static_cast<std::size_t>(width * height), {});
        used.ResetAll();
        std::vector<int> remaining(cells.size());
        std::iota(remaining.begin(), remaining.end(), 0);
        int at = Dice().Int(width * height);
        for (int failures = 10; failures > 0;) {
            if (const std::optional<T> piece = PickPiece(at, tolerateFailure)) {
                cells[static_cast<std::size_t>(at)] = piece;
                used.Increment(*piece);
                std::erase(remaining, at);
            } else {
                --failures;
            }
            if (remaining.empty()) return true;
            at = NextCell(at, remaining);
        }
        return false;
    }

    // Row by row; a cell that could not be filled is empty.
    const std::vector<std::optional<T>>& LinearMatrix() const { return cells; }
    const std::optional<T>& At(int x, int y) const {
        return cells[static_cast<std::size_t>(Source::Utils::IndexUtil::Index2DToLinear(x, y, width))];
    }

private:
    static Engine::Random& Dice() { return Engine::Randoms::Current().play; }
    template <class Choice>
    static const Choice& Any(const std::vector<Choice>& choices) {
        return choices[static_cast<std::size_t>(Dice().Int(static_cast<int>(choices.size())))];
    }

    bool IsInside(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }

    std::optional<T> PickPiece(int at, bool forceSolution) const {
        const auto [x, y] = Source::Utils::IndexUtil::LinearToIndex2D(at, width);
        const std::pair<int, int> neighbours[] = {{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}};
        std::vector<T> possible;
        for (const T& piece : pieces) {
            const bool isUsedUp = pieceCountLimit > 0 && used.Count(piece) >= pieceCountLimit;
            const bool isBeside = std::ranges::any_of(neighbours, [&](const auto& cell) {
                return IsInside(cell.first, cell.second) && At(cell.first, cell.second) == piece;
            });
            if (!isUsedUp && !isBeside) possible.push_back(piece);
        }
        if (!possible.empty()) return Any(possible);
        return forceSolution ? std::optional(Any(pieces)) : std::nullopt;
    }

    // One of those around it, also across a corner, or any other.
    int NextCell(int from, const std::vector<int>& remaining) const {
        const auto [x, y] = Source::Utils::IndexUtil::LinearToIndex2D(from, width);
        std::vector<int> around;
        for (const int cell : remaining) {
            const auto [cellX, cellY] = Source::Utils::IndexUtil::LinearToIndex2D(cell, width);
            if (cell != from && std::abs(cellX - x) <= 1 && std::abs(cellY - y) <= 1) around.push_back(cell);
        }
        return Any(around.empty() ? remaining : around);
    }

    int width, height;
    std::vector<T> pieces;
    int pieceCountLimit;
    Scripts::Utils::ObjectCounter<T> used;
    std::vector<std::optional<T>> cells;
};

}  // namespace Rivoze::Global::Utils
