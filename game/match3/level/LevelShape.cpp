/*
 * Checks a finished level and throws at the first thing that is wrong, changing nothing.
 * CheckShape settles the sides and the lengths of the lists first, because the checks of the cells
 * index by them. Goals and colours come after, and the refills last, since they count on a colour
 * list without RandomCandy.
 */
#include "game/match3/level/LevelShape.h"

#include <algorithm>
#include <array>
#include <set>

#include "engine/data/ReadData.h"
#include "game/match3/level/SpecialBlockType.h"

namespace Rivoze::Source::Match3 {
namespace {

using Engine::DataError;
using Engine::DataReader;

void CheckCell(const Level& level, int index) {
    const LevelTile* tile = level.tiles[index].get();
    const auto* block = dynamic_cast<const SpecialBlockTile*>(tile);
    if (!block) return;
    if (block->type == SpecialBlockType::ColorCrate || block->type == SpecialBlockType::Floor)
        throw DataError("this kind stands for others, and on no board", "type");
    const auto* wide = dynamic_cast<const SpecialBlockTileMulti*>(block);
    if (!wide) return;
    // Compares the rootIndex and not the pointer, so the cells of a block may hold one tile or
    // several alike.
    const auto expectSameBlock = [&](Coord cell) {
        const auto* other = dynamic_cast<const SpecialBlockTileMulti*>(level.GetTile(cell.x, cell.y));
        if (!other || other->rootIndex != wide->rootIndex)
            throw DataError("the block doesn't stand in " + cell.ToString(), "coords");
    };
    for (const Coord cell : wide->coords) expectSameBlock(cell);
    if (wide->rootIndex < 0) throw DataError("a block of several cells needs one of them", "rootIndex");
    // Indices count the cells row by row: with a width of 9, rootIndex 21 is the cell (3, 2). The
    // test for a negative one has to come before, as -1 would give (-1, 0).
    expectSameBlock({wide->rootIndex % level.width, wide->rootIndex / level.width});
}

void CheckSpawner(const LevelSpawner& spawner) {
    // Indexed by item.type, so the type is tested before the detail. Type 0 allows details 0 to 5,
    // type 1 allows 0 to 4 and type 2 allows 0 to 7.
    constexpr std::array kinds{countOf<CandyColor>, countOf<PowerupType>, countOf<MovingGoalType>};
    for (std::size_t i = 0; i < spawner.items.size(); ++i) {
        const auto& item = spawner.items[i];
        const std::string place = "Items[" + std::to_string(i) + "]";
        if (item.type < 0 || item.type >= static_cast<int>(kinds.size()))
            throw DataError("there is no such type", place + ".Type");
        if (item.detail < 0 || item.detail >= kinds[item.type])
            throw DataError("there is no such kind", place + ".Detail");
    }
}

// Candies that are all of one colour would match for ever.
void CheckRefills(const Level& level) {
    // The usual ones are several.
    if (!level.availableColors || level.availableColors->empty()) return;
    // The colours that can fall in, each once. With only Red available, a spawner without items
    // gives {Red} and the level is refused; a second spawner that lists Blue makes it {Red, Blue},
    // and it passes.
    std::set<int> colors;
    const auto addListed = [&] {
        for (const CandyColor color : *level.availableColors) colors.insert(static_cast<int>(color));
    };
    bool bringsOthers = false;
    for (const auto& spawner : level.spawners) {
        if (!spawner) continue;
        if (spawner->items.empty()) addListed();
        for (const auto& item : spawner->items) {
            if (item.type != LevelSpawnerItem::Candy) {
                bringsOthers = true;
            } else if (item.detail == static_cast<int>(CandyColor::RandomCandy)) {
                addListed();
            } else {
                colors.insert(item.detail);
            }
        }
    }
    // An empty set is accepted, as then no spawner brings a candy.
    if (colors.size() == 1 && !bringsOthers)
        throw DataError("candies of more than one colour must fall in", "spawners");
}

}  // namespace

void CheckShape(const Level& level) {
    constexpr int longestSide = 32;
    const auto expectSide = [](int side, const char* name) {
        if (side < 1 || side > longestSide) throw DataError("a board has 1 to 32 cells each way", name);
    };
    expectSide(level.width, "width");
    expectSide(level.height, "height");
    const auto cells = static_cast<std::size_t>(level.width) * level.height;
    if (level.tiles.size() != cells) throw DataError("one entry for each cell belongs here", "tiles");
    if (level.spawners.size() != cells) throw DataError("one entry for each cell belongs here", "spawners");
    const auto at = [](const char* list, std::size_t i) { return list + ("[" + std::to_string(i) + "]"); };
    for (std::size_t i = 0; i < cells; ++i) {
        DataReader::Within(at("tiles", i), [&] { CheckCell(level, static_cast<int>(i)); });
        if (level.spawners[i])
            DataReader::Within(at("spawners", i), [&] { CheckSpawner(*level.spawners[i]); });
    }
    // A null tile isn't a hole, so it counts as a cell.
    const auto isHole = [](const auto& tile) { return dynamic_cast<const HoleTile*>(tile.get()); };
    if (std::ranges::all_of(level.tiles, isHole)) throw DataError("a board needs cells", "tiles");
    for (std::size_t i = 0; i < level.goals.size(); ++i) {
        if (!level.goals[i]) throw DataError("a goal belongs here", at("goals", i));
    }
    const auto colors = level.availableColors.value_or(std::vector<CandyColor>());
    // Left in, Red and RandomCandy would pass CheckRefills as two colours.
    if (std::ranges::find(colors, CandyColor::RandomCandy) != colors.end())
        throw DataError("this is no colour of its own: \"RandomCandy\"", "availableColors");
    CheckRefills(level);
}

}  // namespace Rivoze::Source::Match3
