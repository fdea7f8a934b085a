/*
 * Reads a level's data and lists in words what would keep it from being played or won. FaultsOf
 * makes a LevelCheck for one run of Faults, whose checks build on each other: the frame settles
 * the colours, the spawners note what they drop, and CountSources tallies the board. Only then can
 * the goals be weighed against what there is, and they in turn note kinds they ask for, which the
 * check of flying kinds compares. The checks report through Expect and go on, so one run can show
 * many faults.
 */
#include "game/tools/LevelCheck.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/EnumNames.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Game {

using namespace Rivoze::Source::Match3;

namespace {

std::string Name(auto kind) { return std::string(Engine::NameOf(kind)); }

// Never leaves the board, or not before all is over.
bool IsLasting(const LevelTile& tile) {
    const auto* block = dynamic_cast<const SpecialBlockTile*>(&tile);
    return dynamic_cast<const FloorTile*>(&tile) || (block && OriginalOf(block->type).isLasting);
}

// Good for one run only: the tallies add up and Faults moves its list out. It keeps a reference,
// so the level must outlive it.
class LevelCheck {
public:
    explicit LevelCheck(const Level& level) : level(level) {}

    std::vector<std::string> Faults() {
        // A 9 by 9 board needs 81 entries in both lists, with null where a cell has no spawner.
        // The later checks reach in by cell index, so a wrong size ends the run here.
        const auto cells = static_cast<std::size_t>(level.width) * level.height;
        if (level.tiles.size() != cells || level.spawners.size() != cells) {
            return {"there must be a cell and a place for a spawner for each of the board's cells"};
        }
        CheckFrame();
        CheckCells();
        CheckSpawners();
        CheckRefill();
        CountSources();
        for (const auto& goal : level.goals) CheckGoal(*goal);
        CheckFlyingKinds();
        if (SourceOf(MovingGoalType::TeddyBear) > 0) CheckWaysOut();
        // A member isn't moved on return by itself, so the move spares a copy.
        return std::move(faults);
    }

private:
    // The same words are kept once, as a jellyfish is checked anew from each of its cells. The
    // text is built even if the condition holds, so callers mustn't use a null pointer in it.
    void Expect(bool isTrue, const std::string& otherwise) {
        if (!isTrue && std::ranges::find(faults, otherwise) == faults.end()) faults.push_back(otherwise);
    }
    static std::string At(int x, int y) { return " at " + Coord{x, y}.ToString(); }

    void CheckFrame() {
        Expect(level.limit > 0, "there is no move to make");
        Expect(!level.goals.empty(), "it asks for nothing");
        // Replaces the four default colours. Being a set, it counts a colour listed twice only
        // once, so Red and Red fall short of two.
        if (level.availableColors) colors = {level.availableColors->begin(), level.availableColors->end()};
        Expect(colors.size() >= 2, "there must be two colours at least");
        const bool allOrNone = !level.availableBoosters || level.availableBoosters->Size() == 0 ||
                               level.availableBoosters->Size() == countOf<BoosterType>;
        Expect(allOrNone, "it must allow or forbid each booster, or name none");
    }

    void ExpectColor(CandyColor color, const std::string& user) {
        if (color != CandyColor::RandomCandy)
            Expect(colors.contains(color), user + " needs " + Name(color) + ", which isn't listed");
    }

    void CheckCells() {
        for (int y = 0; y < level.height; ++y) {
            for (int x = 0; x < level.width; ++x) {
                const LevelTile* tile = level.GetTile(x, y);
                Expect(tile != nullptr, "nothing is said about the cell" + At(x, y));
                if (!tile) continue;
                if (const auto* candy = dynamic_cast<const CandyTile*>(tile)) {
                    Expect(candy->startHP == 1, "a candy has more than one life" + At(x, y));
                    ExpectColor(static_cast<CandyColor>(candy->type), "a candy" + At(x, y));
                }
                CheckBlock(tile, x, y);
                for (const auto& element : *tile->elements) CheckElement(*element, x, y);
            }
        }
    }

    void CheckBlock(const LevelTile* tile, int x, int y) {
        const auto* wide = dynamic_cast<const SpecialBlockTileMulti*>(tile);
        if (!wide) return;
        CheckShape(*wide, Name(wide->type), x, y);
        for (const Coord cell : wide->coords) {
            // The cells of a wide block share one tile object, so comparing addresses shows a cell
            // that is listed but holds something else.
            Expect(level.GetTile(cell.x, cell.y) == tile,
                   Name(wide->type) + At(x, y) + " doesn't stand on all of its cells");
        }
        if (const auto* jellyfish = dynamic_cast<const JellyfishTileMulti*>(tile)) {
            Expect(jellyfish->color != CandyColor::Purple, "a jellyfish can't be purple");
            ExpectColor(jellyfish->color, "a jellyfish");
        }
        if (dynamic_cast<const ConfettiMachineTileMulti*>(tile)) {
            const int length = std::max(wide->sizeX, wide->sizeY);
            Expect(std::min(wide->sizeX, wide->sizeY) == 1 && length >= 2 && length <= 12,
                   "a confetti machine is a line of 2 to 12 cells");
            // A line of 5 cells has to start with 4 lives.
            Expect(wide->startHP == length - 1, "a confetti machine has a life for each cell but one");
        }
    }

    void CheckShape(const MultiCell& shape, const std::string& name, int x, int y) {
        const auto isRoot = [&](Coord cell) { return level.Index(cell.x, cell.y) == shape.rootIndex; };
        // Exactly one listed cell may be the root; none or a repeated one is a fault. A size of 2
        // by 3 asks for six listed cells.
        Expect(std::ranges::count_if(shape.coords, isRoot) == 1, name + At(x, y) + " has no first cell");
        Expect(static_cast<int>(shape.coords.size()) == shape.sizeX * shape.sizeY,
               name + At(x, y) + " is no rectangle");
    }

    void CheckElement(const LevelElement& element, int x, int y) {
        Expect(element.startHP <= OriginalOf(element.elementType).startHealth,
               Name(element.elementType) + " has more lives than pictures" + At(x, y));
        const auto* wrap = dynamic_cast<const LevelGiftWrap*>(&element);
        if (!wrap) return;
        CheckShape(*wrap, "a gift", x, y);
        ExpectColor(wrap->color, "a gift");
        const bool isFirst = std::ranges::all_of(
            wrap->coords, [&](Coord cell) { return level.Index(cell.x, cell.y) >= wrap->rootIndex; });
        Expect(isFirst && wrap->layer == LayerOf(ElementType::GiftWrap),
               "a gift must lie over its candies and begin at their lowest");
        const auto* block = dynamic_cast<const SpecialBlockTileMulti*>(level.GetTile(x, y));
        const auto isInside = [&](Coord cell) { return std::ranges::count(wrap->coords, cell) > 0; };
        // A 2 by 2 block with only two of its cells under the gift fails here; without a wide
        // block there is nothing to compare.
        Expect(!block || std::ranges::all_of(block->coords, isInside),
               "a gift holds half a block" + At(x, y));
    }

    void CheckSpawners() {
        for (const auto& spawner : level.spawners) {
            if (!spawner) continue;
            for (const LevelSpawnerItem& item : spawner->items) {
                // The detail is a number within the enum that the type picks, so it must lie from
                // 0 to kinds - 1. An unknown type gets the last count here but is refused by the
                // range test below.
                const int kinds = item.type == LevelSpawnerItem::Candy     ? countOf<CandyColor>
                                  : item.type == LevelSpawnerItem::Powerup ? countOf<PowerupType>
                                                                           : countOf<MovingGoalType>;
                const bool isKnown = item.type >= LevelSpawnerItem::Candy &&
                                     item.type <= LevelSpawnerItem::MovingGoal && item.detail >= 0 &&
                                     item.detail < kinds && item.chance > 0;
                Expect(isKnown,
                       "a spawner has something to drop that doesn't exist" + At(spawner->x, spawner->y));
                if (item.type == LevelSpawnerItem::Candy)
                    ExpectColor(static_cast<CandyColor>(item.detail), "a spawner");
                if (item.type == LevelSpawnerItem::MovingGoal)
                    dropped.insert(static_cast<MovingGoalType>(item.detail));
            }
        }
    }

    // Candies come down straight, or from a neighbouring column where nothing can come from above.
    void CheckRefill() {
        // Holds the indices of cells that something can fall into. Rows go from the top down,
        // because each cell asks about the row above, which must be settled by then.
        std::set<int> reached;
        for (int y = level.height - 1; y >= 0; --y) {
            for (int x = 0; x < level.width; ++x) {
                const LevelTile* tile = level.GetTile(x, y);
                // A lasting cell is left out of reached, so it feeds nothing beneath it, and what
                // lies under it depends on its own spawner or a neighbouring column.
                if (!tile || IsLasting(*tile)) continue;
                const bool isFed = level.spawners[level.Index(x, y)] ||
                                   reached.contains(level.Index(x, y + 1)) ||
                                   (x > 0 && reached.contains(level.Index(x - 1, y + 1))) ||
                                   (x + 1 < level.width && reached.contains(level.Index(x + 1, y + 1)));
                // A hole that nothing reaches is no fault, but one that is reached passes candies
                // on.
                const bool isHole = dynamic_cast<const HoleTile*>(tile);
                if (isFed) reached.insert(level.Index(x, y));
                Expect(isFed || isHole, "nothing can fall into the cell" + At(x, y));
            }
        }
    }

    void CountSources() {
        // Holds addresses of tiles and of wide elements, which can appear in several cells but
        // count once.
        std::set<const void*> counted;
        for (const auto& tile : level.tiles) {
            if (!tile) continue;
            // Each cell of a block has its own.
            for (const auto& element : *tile->elements) {
                const bool isWide = dynamic_cast<const LevelElementMulti*>(element.get());
                // An ordinary element counts per cell: on a 2 by 2 block it adds 4, while a wide
                // one adds 1.
                if (!isWide || counted.insert(element.get()).second) ++elements[element->elementType];
            }
            if (!counted.insert(tile.get()).second) continue;
            if (const auto* block = dynamic_cast<const SpecialBlockTile*>(tile.get())) ++blocks[block->type];
            if (const auto* goal = dynamic_cast<const MovingGoalLevelTile*>(tile.get()))
                ++movingGoals[goal->type];
        }
    }

    // Calls with each kind of block on the board, what its template says, and how many there are.
    void ForEachBlock(auto&& look) const {
        for (int number = 0; number < countOf<SpecialBlockType>; ++number) {
            const auto type = static_cast<SpecialBlockType>(number);
            if (blocks[type] > 0 && type != SpecialBlockType::Floor) look(OriginalOf(type), blocks[type]);
        }
    }

    // How many the board can yield at most; anyNumber where there is no end to them.
    int SourceOf(SpecialBlockType type) const {
        int source = 0;
        ForEachBlock([&](const SpecialBlock& block, int count) {
            // Kinds that count as the same one are added up: two blocks that yield 3 each give 6.
            // A yield of 0 means no end.
            if (block.CountsAs() == type) source += block.yields > 0 ? block.yields * count : anyNumber;
        });
        return source;
    }
    int SourceOf(MovingGoalType type) const {
        if (dropped.contains(type)) return anyNumber;
        constexpr int released = 3;
        int source = movingGoals[type];
        ForEachBlock([&](const SpecialBlock& block, int count) {
            // With 2 on the board and one block that releases them, the source is 2 + 3 = 5. A
            // lasting block goes on without end.
            if (block.content == type) source += block.isLasting ? anyNumber : released * count;
        });
        return source;
    }
    int SourceOf(ElementType type) const {
        // Castles leave more sand than one can tell.
        const bool hasCastle = type == ElementType::Sand && blocks[SpecialBlockType::SandCastle];
        return hasCastle ? anyNumber : elements[type];
    }

    void CheckGoal(const Goal& goal) {
        // Null for a goal without an amount. The four kinds handled below must be amount goals, as
        // wanted is used after them; other kinds return before that.
        const auto* wanted = dynamic_cast<const AmountGoal*>(&goal);
        int source = 0;
        if (const auto* candy = dynamic_cast<const CollectCandyGoal*>(&goal)) {
            ExpectColor(candy->candyType, "a goal");
            source = anyNumber;
        } else if (const auto* block = dynamic_cast<const CollectSpecialBlockGoal*>(&goal)) {
            source = SourceOf(block->specialBlockType);
            asked.insert(Name(block->specialBlockType));
        } else if (const auto* moving = dynamic_cast<const CollectMovingGoal*>(&goal)) {
            source = SourceOf(moving->movingGoalType);
            asked.insert(Name(moving->movingGoalType));
        } else if (const auto* element = dynamic_cast<const CollectElementGoal*>(&goal)) {
            source = SourceOf(element->elementType);
        } else {
            return Expect(false, "boards no longer count what it asks for: " + goal.ToString());
        }
        Expect(wanted->amount > 0 || source == anyNumber, "it asks for no " + goal.Kind());
        // A goal of 20 against a source of 18 is a fault, and the text names both numbers.
        Expect(source >= wanted->amount, "it asks for " + std::to_string(wanted->amount) + " " + goal.Kind() +
                                             ", but there are " + std::to_string(source));
    }

    // These fly to the goal that asks for them.
    void CheckFlyingKinds() {
        // These are compared by name with what the goals noted, so CheckGoal must have run for
        // each goal first.
        for (const auto type : {SpecialBlockType::TicketDispenser, SpecialBlockType::GumballMachine,
                                SpecialBlockType::ChickCannon, SpecialBlockType::Freezer}) {
            Expect(!blocks[type] || asked.contains(Name(type)),
                   "no goal asks for what comes from " + Name(type));
        }
        const auto expectGoal = [&](MovingGoalType type, bool isThere) {
            Expect(!isThere || asked.contains(Name(type)), "no goal asks for " + Name(type));
        };
        for (int number = 0; number < countOf<MovingGoalType>; ++number) {
            const auto type = static_cast<MovingGoalType>(number);
            // SourceOf also counts what spawners drop and blocks release, so a kind needn't lie on
            // the board to want a goal.
            expectGoal(type, SourceOf(type) > 0);
        }
    }

    // Bears leave at the board's edge or on a floor, but don't climb out of a hole's rim.
    void CheckWaysOut() {
        for (int x = 0; x < level.width; ++x) {
            // Counts the holes from the bottom of the column. With holes at y 0 and 1, the tile at
            // y 2 has to be a floor.
            int y = 0;
            while (y < level.height && dynamic_cast<const HoleTile*>(level.GetTile(x, y))) ++y;
            // A column made only of holes is asked about before the floor, so that GetTile isn't
            // called with a row beyond the board.
            const bool isWayOut =
                y == 0 || y == level.height || dynamic_cast<const FloorTile*>(level.GetTile(x, y));
            Expect(isWayOut, "a bear could never leave the hole's rim" + At(x, y));
        }
    }

    // A plain number, so that endless sources can be compared and added like counts.
    static constexpr int anyNumber = 1'000'000;

    const Level& level;
    std::vector<std::string> faults;
    std::set<CandyColor> colors{CandyColor::Red, CandyColor::Green, CandyColor::Blue, CandyColor::Yellow};
    PerKind<SpecialBlockType, int> blocks;
    PerKind<MovingGoalType, int> movingGoals;
    PerKind<ElementType, int> elements;
    std::set<MovingGoalType> dropped;
    std::set<std::string> asked;  // kinds that goals name
};

}  // namespace

// An empty list means that none of the checks found a fault.
std::vector<std::string> FaultsOf(const Level& level) { return LevelCheck(level).Faults(); }

}  // namespace Game
