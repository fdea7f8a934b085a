/*
 * Stores the board's cells in one list, row by row, and answers who stands where. The lookups go
 * through GetGridSpace, which gives null outside the board, so the questions built on it need no
 * range check of their own. SetTile and SetElement write both sides, the cell's pointer and the
 * piece's coordinates, and Validate logs cells where the two differ. The cells only point at
 * pieces and elements; nothing here destroys them. Until Build has run, width and height are 0 and
 * every cell counts as outside.
 */
#include "game/match3/board/BoardGrid.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/match3/level/Level.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// The list is not sorted by layer, so it has to be searched; of two on one layer the one nearer
// the front is found.
Element* GridSpace::GetElementAtLayer(int layer) const {
    const auto found = std::ranges::find(elements, layer, &Element::elementLayer);
    return found == elements.end() ? nullptr : *found;
}

bool GridSpace::IsCovered() const { return std::ranges::any_of(elements, &Element::IsAboveTile); }

void BoardGrid::Build(const Level& level) {
    width = level.width, height = level.height;
    // Replaces all cells at once, so flags and piece pointers of a former level go, and pointers
    // to former cells must not be used again.
    cells.assign(static_cast<std::size_t>(width * height), {});
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const LevelTile* record = level.GetTile(x, y);
            GridSpace& cell = cells[Index(x, y)];
            cell.x = x, cell.y = y;
            // Casting null gives null, so a cell without a record is neither hole nor floor, and
            // IsOpen is false for it.
            cell.isHole = dynamic_cast<const HoleTile*>(record);
            cell.isFloor = dynamic_cast<const FloorTile*>(record);
        }
    }
}

void BoardGrid::Clear() {
    width = height = 0;
    cells.clear();
}

// --- Cells

bool BoardGrid::IsHoleTile(int x, int y) const {
    const GridSpace* cell = GetGridSpace(x, y);
    return cell && cell->isHole;
}

bool BoardGrid::IsFloorTile(int x, int y) const {
    const GridSpace* cell = GetGridSpace(x, y);
    return cell && cell->isFloor;
}

bool BoardGrid::IsOpen(int x, int y) const {
    const GridSpace* cell = GetGridSpace(x, y);
    return !cell || cell->isHole || cell->isFloor;
}

// Centres the board on the origin. With a width of 9, column 4 lies at 0 and column 0 at 1.3 * (0
// - 4) = -5.2; with a width of 8, column 0 lies at 1.3 * -3.5 = -4.55.
Engine::Vec3 BoardGrid::GetTilePosition(int x, int y) const {
    constexpr float depth = 2;
    return {tileW * (static_cast<float>(x) - static_cast<float>(width - 1) / 2),
            tileH * (static_cast<float>(y) - static_cast<float>(height - 1) / 2), depth};
}

// Searches downwards for the first cell that is not open and gives its upper edge. On a board 9
// high with row 8 closed that is 5.2 + 0.65 = 5.85. A column that is open all the way gives 0, the
// height of the board's middle.
float BoardGrid::GetTopOfBoardByColumn(int x) const {
    for (int y = height - 1; y >= 0; --y) {
        if (!IsOpen(x, y)) return GetTilePosition(x, y).y + tileH / 2;
    }
    return 0;
}

// Cell positions are centres, so half a cell is added on each side. From (0, 0) to (2, 1) without
// a margin the area is 2.6 + 1.3 = 3.9 wide and 1.3 + 1.3 = 2.6 high. With the corners the wrong
// way round the size would shrink or turn negative.
Engine::Rect BoardGrid::AreaOf(Coord from, Coord to, float margin) const {
    const Engine::Vec3 first = GetTilePosition(from.x, from.y), last = GetTilePosition(to.x, to.y);
    return {first.x - tileW / 2 - margin, first.y - tileH / 2 - margin, last.x - first.x + tileW + 2 * margin,
            last.y - first.y + tileH + 2 * margin};
}

// Only the signs count, not which distance is longer. (-1, 1) gives Left, or Up when Left is
// disallowed; (1, 0) with Right disallowed gives None.
CardinalDirection BoardGrid::GetDirection(int dx, int dy, CardinalDirection disallowed) {
    using enum CardinalDirection;
    if (dx < 0 && disallowed != Left) return Left;
    if (dx > 0 && disallowed != Right) return Right;
    if (dy < 0 && disallowed != Down) return Down;
    if (dy > 0 && disallowed != Up) return Up;
    return None;
}

// --- Pieces

Tile* BoardGrid::GetTile(int x, int y) const {
    const GridSpace* cell = GetGridSpace(x, y);
    return cell ? cell->tile : nullptr;
}

Swappable* BoardGrid::GetSwappable(int x, int y) const { return As<Swappable>(GetTile(x, y)); }
SpecialBlock* BoardGrid::GetSpecialBlock(int x, int y) const { return As<SpecialBlock>(GetTile(x, y)); }

Candy* BoardGrid::GetCandy(int x, int y, bool allowDamageLocked) const {
    Candy* candy = As<Candy>(GetTile(x, y));
    // The test for candy has to stay first: a candy proves that the cell exists, so GetGridSpace
    // may be dereferenced at the end.
    const bool isFree = candy && !candy->isCreatingPowerup && !candy->IsFalling() && candy->CanFall() &&
                        (allowDamageLocked || !candy->DamageLocked()) && !GetGridSpace(x, y)->IsCovered();
    return isFree ? candy : nullptr;
}

// Unlike GetCandy this does not look at covers or damage locks, so a covered powerup is found too.
Powerup* BoardGrid::GetPowerup(int x, int y, bool allowMovingPowerups) const {
    Powerup* powerup = As<Powerup>(GetTile(x, y));
    return powerup && (allowMovingPowerups || !powerup->IsFalling()) ? powerup : nullptr;
}

// An element that does not lie above the piece is given only when the cell has no piece.
Tile* BoardGrid::GetTileOrElementOnTop(int x, int y) const {
    Tile* tile = GetTile(x, y);
    Element* element = GetElement(x, y);
    return element && (!tile || element->IsAboveTile()) ? element : tile;
}

Element* BoardGrid::GetElement(int x, int y) const {
    const GridSpace* cell = GetGridSpace(x, y);
    // For an empty list max_element returns the end, which must not be dereferenced.
    if (!cell || cell->elements.empty()) return nullptr;
    return *std::ranges::max_element(cell->elements, {}, &Element::elementLayer);
}

Element* BoardGrid::GetElement(int x, int y, int layer) const {
    const GridSpace* cell = GetGridSpace(x, y);
    return cell ? cell->GetElementAtLayer(layer) : nullptr;
}

// With several over the piece this gives the one nearest the front of the list, while GetElement
// compares layers.
Element* BoardGrid::GetElementOnTop(int x, int y) const {
    const GridSpace* cell = GetGridSpace(x, y);
    if (!cell) return nullptr;
    const auto found = std::ranges::find_if(cell->elements, &Element::IsAboveTile);
    return found == cell->elements.end() ? nullptr : *found;
}

Element* BoardGrid::GetElementUnder(int x, int y) const {
    const GridSpace* cell = GetGridSpace(x, y);
    if (!cell) return nullptr;
    // Layers below 0 are those under the piece.
    const auto found = std::ranges::find_if(cell->elements,
                                            [](const Element* element) { return element->elementLayer < 0; });
    return found == cell->elements.end() ? nullptr : *found;
}

bool BoardGrid::IsCovered(const Tile& tile) const {
    const GridSpace* cell = GetGridSpace(tile.x, tile.y);
    return cell && cell->IsCovered();
}

void BoardGrid::SetTile(Tile* tile, int x, int y) {
    GridSpace* cell = GetGridSpace(x, y);
    // Outside the board nothing changes, and the piece keeps its old coordinates.
    if (!cell) return;
    cell->tile = tile;
    if (tile) tile->SetCell(x, y);
}

// The neighbours are not redrawn here; that takes a call to JoinAround. An element that is
// replaced only drops out of the list and keeps its own coordinates.
void BoardGrid::SetElement(Element& element, int x, int y) {
    GridSpace* cell = GetGridSpace(x, y);
    if (!cell) return;
    element.SetCell(x, y);
    const auto same = std::ranges::find(cell->elements, element.type, &Element::type);
    if (same == cell->elements.end()) {
        cell->elements.push_back(&element);
    } else {
        *same = &element;
    }
}

void BoardGrid::RemoveElement(Element& element) {
    // A wide element may be listed in each of its coords, so it has to be erased from all of them,
    // or a cell would keep a pointer to it.
    if (const auto* wide = dynamic_cast<const MultiTile*>(&element)) {
        for (const auto [x, y] : wide->coords) {
            if (GridSpace* cell = GetGridSpace(x, y)) std::erase(cell->elements, &element);
        }
        return;
    }
    GridSpace* cell = GetGridSpace(element.x, element.y);
    // Erase gives the number removed: one that was no longer listed causes no redraw. The erase
    // comes first, so that the neighbours are redrawn with the element gone.
    if (cell && std::erase(cell->elements, &element)) JoinAround(element);
}

// Goes through the three by three cells around the element, its own included; those beyond the
// edge are skipped.
void BoardGrid::JoinAround(const Element& element) {
    for (int y = element.y - 1; y <= element.y + 1; ++y) {
        for (int x = element.x - 1; x <= element.x + 1; ++x) {
            const GridSpace* cell = GetGridSpace(x, y);
            if (!cell) continue;
            for (Element* neighbor : cell->elements) {
                if (neighbor->type == element.type) neighbor->UpdateSprite();
            }
        }
    }
}

void BoardGrid::SwapTileData(Tile& a, Tile& b) {
    // Both coordinates are copied first because SetTile changes them. With a at (2, 3) and b at
    // (3, 3), reading a's cell after the first call would give (3, 3), and b would land on top of
    // a.
    const Coord cellA = a.GetCoord(), cellB = b.GetCoord();
    SetTile(&a, cellB.x, cellB.y);
    SetTile(&b, cellA.x, cellA.y);
}

void BoardGrid::Validate() const {
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const GridSpace& cell = cells[Index(x, y)];
            if (cell.x != x || cell.y != y) {
                Engine::LogError(Engine::Format("GRID BROKEN AT ({0},{1}) expected but found ({2}, {3})", x,
                                                y, cell.x, cell.y));
            }
            Tile* tile = cell.tile;
            // A MultiSpecialBlock is passed over, so its coordinates may differ from the cell that
            // holds it.
            if (!tile || tile->GetCoord() == Coord{x, y} || Is<MultiSpecialBlock>(tile)) continue;
            Engine::LogError(
                Engine::Format("GRID TILE INCORRECT AT ({0},{1})      Found Coords Were: ({2}, {3})", x, y,
                               tile->x, tile->y));
        }
    }
}

}  // namespace Rivoze::Source::Match3
