#include "game/editor/BoardPainter.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {
namespace {

template <class Tile, class Kind>
std::shared_ptr<Tile> New(Kind kind, int health) {
    auto tile = std::make_shared<Tile>();
    tile->type = kind;
    tile->startHP = health;
    return tile;
}

// What a cell holds that covers no other; none for what does.
std::shared_ptr<LevelTile> NewPiece(const Brush& brush) {
    switch (brush.type) {
        case BrushType::Candy: return New<CandyTile>(brush.Is<CandyType>(), 1);
        case BrushType::Powerup: return New<PowerupTile>(brush.Is<PowerupType>(), 1);
        case BrushType::MovingGoal: return New<MovingGoalLevelTile>(brush.Is<MovingGoalType>(), brush.health);
        case BrushType::SpecialBlock: {
            auto block = New<SpecialBlockTile>(brush.Is<SpecialBlockType>(), brush.health);
            if (brush.IsBlock(SpecialBlockType::DuckTarget)) block->groupNumber = brush.group;
            return block;
        }
        case BrushType::Empty: return std::make_shared<EmptyTile>();
        case BrushType::Hole: return std::make_shared<HoleTile>();
        case BrushType::Floor: return std::make_shared<FloorTile>();
        default: return nullptr;
    }
}

const SpecialBlockTileMulti* WideBlock(const std::shared_ptr<LevelTile>& tile) {
    return dynamic_cast<const SpecialBlockTileMulti*>(tile.get());
}

}  // namespace

std::shared_ptr<LevelTile> AnySweet() {
    auto candy = std::make_shared<CandyTile>();
    candy->type = CandyType::RandomCandy;
    return candy;
}

std::shared_ptr<LevelTile> SweetInsteadOf(const SpecialBlockTileMulti& block) {
    auto sweet = AnySweet();
    for (const auto& element : *block.elements) {
        const bool isShared = dynamic_cast<const LevelElementMulti*>(element.get());
        sweet->elements->push_back(isShared ? element : std::make_shared<LevelElement>(*element));
    }
    return sweet;
}

bool IsGround(const LevelTile* tile) {
    return dynamic_cast<const HoleTile*>(tile) || dynamic_cast<const FloorTile*>(tile);
}

bool CanBeWrapped(const Level& level, const std::vector<Coord>& cells) {
    const auto isAmongThem = [&](Coord cell) { return std::ranges::count(cells, cell) > 0; };
    return std::ranges::all_of(cells, [&](Coord cell) {
        const LevelTile* tile = level.GetTile(cell.x, cell.y);
        if (!tile || IsGround(tile) || tile->GetMultiElementOnLayer(LayerOf(ElementType::GiftWrap)))
            return false;
        const auto* block = dynamic_cast<const SpecialBlockTileMulti*>(tile);
        return !block || std::ranges::all_of(block->coords, isAmongThem);
    });
}

int NextCellBelow(const Level& level, Coord cell) {
    int y = cell.y - 1;
    while (y >= 0 && IsGround(level.GetTile(cell.x, y))) --y;
    return y;
}

std::optional<Coord> WideSizeOf(SpecialBlockType type) {
    const auto* wide = dynamic_cast<const MultiSpecialBlock*>(&OriginalOf(type));
    return wide ? std::optional(Coord{wide->sizeX, wide->sizeY}) : std::nullopt;
}

std::vector<Coord> BoardPainter::Cells(BrushMode mode, Coord touched) const {
    std::vector<Coord> cells;
    for (int y = 0; y < level.height; ++y) {
        for (int x = 0; x < level.width; ++x) {
            const bool isInRow = y == touched.y, isInColumn = x == touched.x;
            if (mode == BrushMode::Fill || (mode == BrushMode::Row && isInRow) ||
                (mode == BrushMode::Column && isInColumn) || (isInRow && isInColumn))
                cells.push_back({x, y});
        }
    }
    return cells;
}

std::vector<Coord> BoardPainter::Rectangle(Coord corner, Coord size) const {
    std::vector<Coord> cells;
    if (!level.Contains(corner.x, corner.y) || !level.Contains(corner.x + size.x - 1, corner.y + size.y - 1))
        return cells;
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) cells.push_back({corner.x + x, corner.y + y});
    }
    return cells;
}

bool BoardPainter::Paint(const Brush& brush, Coord cell) {
    if (!level.Contains(cell.x, cell.y)) return false;
    if (brush.IsElement(ElementType::GiftWrap)) return PutParcel(brush, cell);
    if (brush.IsBlock(SpecialBlockType::ConfettiMachine))
        return PaintConfettiMachine(brush, cell, {cell.x + 1, cell.y});
    if (brush.type == BrushType::SpecialBlock && WideSizeOf(brush.Is<SpecialBlockType>()))
        return PutWideBlock(brush, cell);
    for (const Coord painted : Cells(brush.mode, cell)) {
        if (brush.type == BrushType::Element) {
            PutElement(brush, painted);
        } else {
            PutPiece(painted, NewPiece(brush));
        }
    }
    if (brush.IsBlock(SpecialBlockType::DuckTarget)) {
        auto& groups = level.groupNumberCache ? *level.groupNumberCache : level.groupNumberCache.emplace();
        if (std::ranges::count(groups, brush.group) == 0) groups.push_back(brush.group);
    }
    return true;
}

// --- Pieces

void BoardPainter::PutPiece(Coord cell, std::shared_ptr<LevelTile> piece) {
    RemoveWideBlock(cell);
    std::shared_ptr<LevelTile>& tile = level.tiles[Index(cell)];
    const bool wasGround = IsGround(tile.get()), isGround = IsGround(piece.get());
    if (isGround) {
        RemoveWideElements(cell);
    } else if (tile && tile->elements) {
        // What lies over and under the piece stays.
        piece->elements = tile->elements;
    }
    tile = std::move(piece);
    if (isGround != wasGround) MoveSpawner(cell, isGround);
}

void BoardPainter::MoveSpawner(Coord cell, bool isGround) {
    auto& here = level.spawners[Index(cell)];
    const int row = NextCellBelow(level, cell);
    const bool isHighest = NextCellBelow(level, {cell.x, level.height}) == cell.y;
    if (row < 0) {
        // What was all holes has none.
        if (isHighest && !here) here.emplace(cell.x, cell.y);
    } else {
        auto& below = level.spawners[Index({cell.x, row})];
        if (isGround ? !below : isHighest && !here) std::swap(here, below);
        if (here) here->y = cell.y;
        if (below) below->y = row;
    }
    if (isGround) here.reset();
}

bool BoardPainter::PutWideBlock(const Brush& brush, Coord corner) {
    const auto type = brush.Is<SpecialBlockType>();
    const Coord size = *WideSizeOf(type);
    const std::vector<Coord> cells = Rectangle(corner, size);
    const auto isTaken = [&](Coord cell) { return WideBlock(level.tiles[Index(cell)]) != nullptr; };
    if (cells.empty() || std::ranges::any_of(cells, isTaken)) return false;

    std::shared_ptr<SpecialBlockTileMulti> block;
    if (type == SpecialBlockType::Jellyfish) {
        auto jellyfish = std::make_shared<JellyfishTileMulti>();
        jellyfish->color = brush.color;
        block = std::move(jellyfish);
    } else {
        block = std::make_shared<SpecialBlockTileMulti>();
    }
    block->type = type;
    block->startHP = brush.health;
    block->rootIndex = Index(corner);
    block->sizeX = size.x, block->sizeY = size.y;
    block->coords = cells;
    Cover(cells, block);
    return true;
}

bool BoardPainter::PaintConfettiMachine(const Brush& brush, Coord root, Coord end) {
    const Coord way{end.x - root.x, end.y - root.y};
    const bool isFlat = std::abs(way.x) >= std::abs(way.y);
    const Coord step = isFlat ? Coord{way.x < 0 ? -1 : 1, 0} : Coord{0, way.y < 0 ? -1 : 1};
    const int length = std::max(std::abs(isFlat ? way.x : way.y), 1) + 1;

    auto machine = std::make_shared<ConfettiMachineTileMulti>();
    for (int i = 0; i < length; ++i) machine->coords.push_back({root.x + i * step.x, root.y + i * step.y});
    const auto isFree = [&](Coord cell) {
        return level.Contains(cell.x, cell.y) && !WideBlock(level.tiles[Index(cell)]);
    };
    if (!std::ranges::all_of(machine->coords, isFree)) return false;
    machine->type = brush.Is<SpecialBlockType>();
    machine->startHP = length - 1;
    machine->rootIndex = Index(root);
    machine->sizeX = isFlat ? length : 1, machine->sizeY = isFlat ? 1 : length;
    using enum CardinalDirection;
    machine->direction = isFlat ? (way.x < 0 ? Left : Right) : (way.y < 0 ? Down : Up);
    Cover(machine->coords, machine);
    return true;
}

void BoardPainter::Cover(const std::vector<Coord>& cells,
                         const std::shared_ptr<SpecialBlockTileMulti>& block) {
    for (const Coord cell : cells) {
        // What falls in comes from above the block, not from below the holes that were here.
        if (IsGround(level.tiles[Index(cell)].get())) PutPiece(cell, AnySweet());
        RemoveWideElements(cell);
        level.tiles[Index(cell)] = block;
    }
}

void BoardPainter::RemoveWideBlock(Coord cell) {
    const std::shared_ptr<LevelTile> there = level.tiles[Index(cell)];
    const SpecialBlockTileMulti* block = WideBlock(there);
    if (!block) return;
    for (auto& tile : level.tiles) {
        if (tile == there) tile = SweetInsteadOf(*block);
    }
}

// --- What lies over and under them

void BoardPainter::PutElement(const Brush& brush, Coord cell) {
    LevelTile* tile = level.tiles[Index(cell)].get();
    if (!tile || IsGround(tile)) return;
    if (brush.IsElement(ElementType::None)) RemoveWideElements(cell);
    tile->SetLevelElement(brush.Is<ElementType>(), brush.health);
}

bool BoardPainter::PutParcel(const Brush& brush, Coord corner) {
    const std::vector<Coord> cells = Rectangle(corner, brush.size);
    if (cells.empty() || !CanBeWrapped(level, cells)) return false;
    auto parcel = std::make_shared<LevelGiftWrap>();
    parcel->elementType = ElementType::GiftWrap;
    parcel->layer = LayerOf(ElementType::GiftWrap);
    parcel->startHP = brush.health;
    parcel->rootIndex = Index(corner);
    parcel->sizeX = brush.size.x, parcel->sizeY = brush.size.y;
    parcel->coords = cells;
    parcel->color = brush.color;
    for (const Coord cell : cells)
        level.tiles[Index(cell)]->SetLevelElement(ElementType::GiftWrap, brush.health, parcel);
    return true;
}

void BoardPainter::RemoveWideElements(Coord cell) {
    const LevelTile* tile = level.tiles[Index(cell)].get();
    if (!tile || !tile->elements) return;
    const ElementList here = *tile->elements;
    for (const auto& element : here) {
        if (!dynamic_cast<const LevelElementMulti*>(element.get())) continue;
        for (const auto& other : level.tiles) {
            if (other && other->elements) std::erase(*other->elements, element);
        }
    }
}

// --- Spawners

void BoardPainter::PaintSpawner(const LevelSpawner& like, BrushMode mode, Coord cell) {
    for (const Coord painted : Cells(mode, cell)) {
        if (!IsGround(level.GetTile(painted.x, painted.y)))
            level.spawners[Index(painted)] = LevelSpawner(painted.x, painted.y, like);
    }
}

void BoardPainter::EraseSpawner(BrushMode mode, Coord cell) {
    for (const Coord painted : Cells(mode, cell)) level.spawners[Index(painted)].reset();
}

}  // namespace Rivoze::Source::Match3
