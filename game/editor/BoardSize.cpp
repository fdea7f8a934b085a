/*
 * Gives a level a new width and height without losing what the edges cut off. Blocks and parcels
 * that cover several cells are lifted out first, the single cells go into a map that is kept from
 * one change to the next, and the new board is filled from that map. Then whatever lies wholly on
 * the board is laid out again, and the rest waits in cut for a later call.
 */
#include "game/editor/BoardSize.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "game/editor/BoardPainter.h"
#include "game/match3/level/LevelFile.h"

namespace Rivoze::Source::Match3 {

namespace {

// Whether a cell is as the cut block left it.
bool IsSweetInsteadOf(const SpecialBlockTileMulti& block, const LevelTile* tile) {
    // Only the kinds of the elements are compared, in their order, not their health. Any candy
    // type but RandomCandy fails, and so does a null tile, since its cast gives null.
    const auto* candy = dynamic_cast<const CandyTile*>(tile);
    return candy && candy->type == CandyType::RandomCandy &&
           std::ranges::equal(*candy->elements, *block.elements, {}, &LevelElement::elementType,
                              &LevelElement::elementType);
}

}  // namespace

void BoardSize::Change(Level& level, int width, int height) {
    const auto isWhole = [&](const Wide& wide) {
        return std::ranges::all_of(wide.Shape().coords,
                                   [&](Coord cell) { return level.Contains(cell.x, cell.y); });
    };
    // All are taken off, and laid out again by the new board's cells: those first that were taken last, as
    // parcels may lie on blocks.
    for (const Wide& wide : WideOnes(level)) {
        wide.TakeFrom(level);
        cut.push_back(wide);
    }
    Remember(level);
    level.width = width, level.height = height;
    Fill(level);
    for (const Wide& wide : cut | std::views::reverse) {
        if (isWhole(wide)) wide.PutBack(level);
    }
    // What is remembered has none of them in its cells, and is nobody else's to paint on.
    const std::string laidOut = LevelFile::Write(level);
    // Parcels were laid into tiles that the map of cells shares, so they come out again once the
    // text is made.
    for (const Wide& wide : cut) wide.TakeFrom(level);
    // One that fits but found its place painted over is forgotten here as well.
    std::erase_if(cut, isWhole);
    level = std::move(**LevelFile::ReadDraft(laidOut));
}

// --- Cells and what fills them

void BoardSize::Remember(const Level& level) {
    for (int x = 0; x < level.width; ++x) {
        // The search starts one row above the board and goes down. A spawner in the highest cell
        // belongs to the column: when a column without holes grows from 9 rows to 10, it moves
        // from row 8 to row 9.
        const int top = NextCellBelow(level, {x, level.height});
        for (int y = 0; y < level.height; ++y) {
            Cell& cell = cells[{x, y}];
            cell.tile = level.tiles[level.Index(x, y)];
            (y == top ? sources[x] : cell.spawner) = level.spawners[level.Index(x, y)];
        }
    }
}

void BoardSize::Fill(Level& level) {
    level.tiles.clear(), level.spawners.clear();
    for (int y = 0; y < level.height; ++y) {
        for (int x = 0; x < level.width; ++x) {
            Cell& cell = cells[{x, y}];
            if (!cell.tile) cell.tile = AnySweet();
            level.tiles.push_back(cell.tile);
            level.spawners.push_back(cell.spawner);
        }
    }
    for (int x = 0; x < level.width; ++x) {
        const int top = NextCellBelow(level, {x, level.height});
        if (top < 0) continue;
        auto& spawner = level.spawners[level.Index(x, top)];
        // A new column gets a spawner; one remembered without any stays so, as try_emplace leaves
        // an existing entry alone.
        spawner = sources.try_emplace(x, LevelSpawner(x, top)).first->second;
        if (spawner) spawner->y = top;
    }
}

// --- What covers several cells

std::vector<BoardSize::Wide> BoardSize::WideOnes(const Level& level) {
    std::vector<Wide> wides;
    std::set<const MultiCell*> seen;
    const auto add = [&](Wide wide) {
        if (!wide.block && !wide.parcel) return;
        const MultiCell& shape = wide.Shape();
        if (!seen.insert(&shape).second) return;
        // An index depends on the width: 21 on a board 9 wide is cell (3, 2), which is 23 when it
        // is 10 wide.
        wide.root = {shape.rootIndex % level.width, shape.rootIndex / level.width};
        wides.push_back(std::move(wide));
    };
    for (const auto& tile : level.tiles) {
        if (!tile) continue;
        // Elements come before the tile itself, so a parcel is listed ahead of the block under it.
        for (const auto& element : *tile->elements) {
            add({.parcel = std::dynamic_pointer_cast<LevelElementMulti>(element)});
        }
        add({.block = std::dynamic_pointer_cast<SpecialBlockTileMulti>(tile)});
    }
    return wides;
}

void BoardSize::Wide::TakeFrom(Level& level) const {
    for (auto& tile : level.tiles) {
        if (!tile) continue;
        if (parcel) std::erase(*tile->elements, parcel);
        if (block && tile == block) tile = SweetInsteadOf(*block);
    }
}

void BoardSize::Wide::PutBack(Level& level) const {
    MultiCell& shape = Shape();
    const auto isFree = [&](Coord cell) { return IsSweetInsteadOf(*block, level.GetTile(cell.x, cell.y)); };
    // All or nothing: one cell that is taken keeps the whole thing off the board.
    if (!(block ? std::ranges::all_of(shape.coords, isFree) : CanBeWrapped(level, shape.coords))) return;
    shape.rootIndex = level.Index(root.x, root.y);
    for (const Coord cell : shape.coords) {
        auto& tile = level.tiles[level.Index(cell.x, cell.y)];
        if (block) tile = block;
        if (parcel) tile->SetLevelElement(parcel->elementType, parcel->startHP, parcel);
    }
}

}  // namespace Rivoze::Source::Match3
