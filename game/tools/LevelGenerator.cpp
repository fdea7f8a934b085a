/*
 * Builds random match-3 levels from a seed. The constructor gathers the kinds of pieces whose
 * templates exist, and Make hands them to a Draft, which holds the random numbers and the
 * unfinished level. The draft lays candies on the whole board first, then swaps some for other
 * tiles or puts elements on them, so its steps have to run in the order that Finish gives. Goals
 * for blocks, elements and moving goals are reckoned from what found a place, not from what was
 * wanted.
 */
#include "game/tools/LevelGenerator.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/storage/Content.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Game {

using namespace Rivoze::Source::Match3;

namespace {

// Walks the enum by number, from 0 to its count, so the result keeps the enum's order. Pick draws
// by position in it, which is why a new kind changes the levels that a seed gives.
template <class Kind>
std::vector<Kind> WithTemplates(std::initializer_list<Kind> without) {
    std::vector<Kind> kinds;
    for (int number = 0; number < countOf<Kind>; ++number) {
        const Kind kind = static_cast<Kind>(number);
        const std::string file = "templates/pieces/" + std::string(Engine::NameOf(kind));
        if (std::ranges::find(without, kind) == without.end() && Engine::Content::Current().Exists(file))
            kinds.push_back(kind);
    }
    return kinds;
}

// Kinds that aren't multi blocks take one cell. PlaceBlocks replaces this size for confetti
// machines, whose length is drawn.
Coord SizeOf(SpecialBlockType type) {
    const auto* wide = dynamic_cast<const MultiSpecialBlock*>(&OriginalOf(type));
    return wide ? Coord{wide->sizeX, wide->sizeY} : Coord{1, 1};
}

}  // namespace

// The empty list gives the compiler nothing to deduce a type from, so the moving goals name
// theirs.
LevelGenerator::LevelGenerator()
    : elements(WithTemplates({ElementType::None})),
      movingGoals(WithTemplates<MovingGoalType>({})),
      // These two stand for others.
      specialBlocks(WithTemplates({SpecialBlockType::Floor, SpecialBlockType::ColorCrate})) {}

// A level in the making.
class LevelGenerator::Draft {
public:
    // All choices draw from this one sequence. A draw that is added, dropped or moved changes
    // everything that comes after it in a level, for every seed.
    Draft(const LevelGenerator& kinds, std::uint64_t seed)
        : kinds(kinds),
          random(seed),
          level(std::make_shared<Level>("random" + std::to_string(seed))) {}

    // Size and colors come first because the cells need both. Blocks go before elements, as they
    // replace whole tiles and would take elements away with them. Moving goals come after the
    // spawners, since they add items to them.
    std::shared_ptr<Level> Finish() {
        level->goals.clear();
        level->width = random.Int(5, 10);
        level->height = random.Int(5, 12);
        ChooseColors();
        LayCells();
        for (int kind = random.Int(0, 4); kind > 0 && !kinds.specialBlocks.empty(); --kind)
            PlaceBlocks(Pick(kinds.specialBlocks));
        for (int kind = random.Int(0, 3); kind > 0 && !kinds.elements.empty(); --kind)
            LayElements(Pick(kinds.elements));
        PlaceSpawners();
        if (random.Int(3) == 0 && !kinds.movingGoals.empty()) PlaceMovingGoals(Pick(kinds.movingGoals));
        // A level that has no goal by now gets one for candies in any case, the others half the
        // time.
        if (level->goals.empty() || random.Int(2) == 0) AskForCandies();
        // Goals beyond the third are dropped from the end, so those for blocks, which were asked
        // for first, are the likeliest to stay.
        if (level->goals.size() > 3) level->goals.resize(3);
        level->limitType = random.Int(10) == 0 ? LimitType::Time : LimitType::Moves;
        level->limit = level->limitType == LimitType::Time ? 60 : random.Int(15, 36);
        return level;
    }

private:
    // The list must not be empty. Finish checks the lists of kinds before it picks, and
    // ChooseColors leaves enough colors.
    template <class Kind>
    Kind Pick(const std::vector<Kind>& from) {
        return from[random.Int(static_cast<int>(from.size()))];
    }
    // Braces evaluate from left to right, so x is drawn before y with any compiler.
    Coord AnyCell() { return {random.Int(level->width), random.Int(level->height)}; }
    std::shared_ptr<LevelTile>& At(Coord cell) { return level->tiles[level->Index(cell.x, cell.y)]; }
    // Whether candies stand on all cells of a rectangle.
    bool IsFree(Coord from, Coord size) {
        // Contains has to come before At, which doesn't check its index. A block of 2x2 whose
        // corner is in the last column fails here, as its second column lies outside.
        for (int y = from.y; y < from.y + size.y; ++y) {
            for (int x = from.x; x < from.x + size.x; ++x) {
                if (!level->Contains(x, y) || !std::dynamic_pointer_cast<CandyTile>(At({x, y}))) return false;
            }
        }
        return true;
    }
    // The pointer to a member lets one function fill all four classes of goals, which name their
    // kind differently. Nothing placed means no goal, so that none asks for zero pieces.
    template <class GoalKind, class Kind>
    void Ask(Kind GoalKind::*kind, Kind type, int amount) {
        if (amount == 0) return;
        const auto goal = std::make_shared<GoalKind>();
        (*goal).*kind = type;
        goal->amount = amount;
        level->goals.push_back(goal);
    }

    // At least two of the five colors stay. MakeBlock relies on that: with purple alone, its
    // search for a jellyfish's color would never end.
    void ChooseColors() {
        auto& colors = level->availableColors.emplace(
            {CandyColor::Blue, CandyColor::Green, CandyColor::Red, CandyColor::Yellow, CandyColor::Purple});
        for (int gone = random.Int(0, 3); gone > 0; --gone)
            colors.erase(colors.begin() + random.Int(static_cast<int>(colors.size())));
    }

    void LayCells() {
        const int holes = random.Int(2) ? random.Int(1, 8) : 0, floors = random.Int(4) ? 0 : random.Int(1, 4);
        level->tiles.clear();
        // Every cell gets its own candy, so no tile pointer is null when the later steps look at
        // the board.
        for (int cell = 0; cell < level->width * level->height; ++cell) {
            const auto candy = std::make_shared<CandyTile>();
            const bool isFixed = random.Int(20) == 0;
            // The cast needs CandyType to number its plain colors as CandyColor does.
            candy->type =
                isFixed ? static_cast<CandyType>(Pick(*level->availableColors)) : CandyType::RandomCandy;
            level->tiles.push_back(candy);
        }
        // Cells are drawn without a look at what they hold. The same one can come up twice, and
        // later kinds replace earlier ones, so the numbers are upper limits.
        for (int i = 0; i < holes; ++i) At(AnyCell()) = std::make_shared<HoleTile>();
        for (int i = 0; i < floors; ++i) At(AnyCell()) = std::make_shared<FloorTile>();
        for (int i = random.Int(0, 4); i > 0; --i) At(AnyCell()) = std::make_shared<EmptyTile>();
        for (int i = random.Int(0, 4); i > 0; --i) {
            const auto powerup = std::make_shared<PowerupTile>();
            powerup->type = static_cast<PowerupType>(random.Int(countOf<PowerupType>));
            At(AnyCell()) = powerup;
        }
    }

    // Gives the tile its shape only; PlaceBlocks sets type and health. A wide block is one object
    // that knows its root, the corner with the lowest x and y, and all cells it covers.
    std::shared_ptr<SpecialBlockTile> MakeBlock(SpecialBlockType type, Coord& from, Coord size) {
        std::shared_ptr<SpecialBlockTileMulti> wide;
        if (type == SpecialBlockType::Jellyfish) {
            const auto jellyfish = std::make_shared<JellyfishTileMulti>();
            // There are no purple ones.
            do {
                jellyfish->color = Pick(*level->availableColors);
            } while (jellyfish->color == CandyColor::Purple);
            wide = jellyfish;
        } else if (type == SpecialBlockType::ConfettiMachine) {
            const auto machine = std::make_shared<ConfettiMachineTileMulti>();
            // The machine points along its length: one of 4x1 to the right, one of 1x3 up.
            machine->direction = size.x > 1 ? CardinalDirection::Right : CardinalDirection::Up;
            wide = machine;
        } else if (size != Coord{1, 1}) {
            wide = std::make_shared<SpecialBlockTileMulti>();
        } else {
            return std::make_shared<SpecialBlockTile>();
        }
        wide->rootIndex = level->Index(from.x, from.y);
        wide->sizeX = size.x, wide->sizeY = size.y;
        for (int y = from.y; y < from.y + size.y; ++y) {
            for (int x = from.x; x < from.x + size.x; ++x) wide->coords.push_back({x, y});
        }
        return wide;
    }

    // Tries random places until enough blocks stand or 30 attempts are over, so a crowded board
    // ends up with fewer or none.
    void PlaceBlocks(SpecialBlockType type) {
        Coord size = SizeOf(type);
        if (type == SpecialBlockType::ConfettiMachine)
            size = random.Int(2) ? Coord{random.Int(2, 6), 1} : Coord{1, random.Int(2, 6)};
        // Drawn once per call, so all duck targets placed together share a group.
        const int group = random.Int(1, 10);
        const int wanted = size == Coord{1, 1} ? random.Int(1, 10) : random.Int(1, 3);
        int placed = 0;
        for (int attempt = 0; attempt < 30 && placed < wanted; ++attempt) {
            Coord from = AnyCell();
            if (!IsFree(from, size)) continue;
            const auto block = MakeBlock(type, from, size);
            block->type = type;
            // A machine's health is its length less one: 3 for one of 4x1.
            block->startHP = type == SpecialBlockType::ConfettiMachine
                                 ? std::max(size.x, size.y) - 1
                                 : random.Int(1, OriginalOf(type).startHealth + 1);
            if (type == SpecialBlockType::DuckTarget) block->groupNumber = group;
            for (int y = from.y; y < from.y + size.y; ++y) {
                // All cells of a block point to the same object, and IsFree refuses them from now
                // on, since they hold no candy.
                for (int x = from.x; x < from.x + size.x; ++x) At({x, y}) = block;
            }
            ++placed;
        }
        // Counts blocks, not cells: two blocks of 2x2 make a goal of 2.
        if (type != SpecialBlockType::Unbreakable)
            Ask(&CollectSpecialBlockGoal::specialBlockType, type, placed);
    }

    // Covers a random rectangle, cut off at the board's edge: on a board 9 wide, one that starts
    // at x = 7 with a width of 5 covers columns 7 and 8. Cells without a candy or with an element
    // already are left out and don't count for the goal.
    void LayElements(ElementType type) {
        if (type == ElementType::GiftWrap) return WrapGift();
        const Coord from = AnyCell(), size{random.Int(1, 6), random.Int(1, 6)};
        int laid = 0;
        for (int y = from.y; y < std::min(from.y + size.y, level->height); ++y) {
            for (int x = from.x; x < std::min(from.x + size.x, level->width); ++x) {
                if (!IsFree({x, y}, {1, 1}) || !At({x, y})->elements->empty()) continue;
                At({x, y})->SetLevelElement(type, random.Int(1, OriginalOf(type).startHealth + 1));
                ++laid;
            }
        }
        Ask(&CollectElementGoal::elementType, type, laid);
    }

    // A gift wrap is one object shared by four cells, so it is laid whole or not at all. If it
    // doesn't fit, there is no second attempt and no goal.
    void WrapGift() {
        const Coord from = AnyCell(), size{2, 2};
        if (!IsFree(from, size)) return;
        const auto wrap = std::make_shared<LevelGiftWrap>();
        wrap->elementType = ElementType::GiftWrap;
        wrap->layer = LayerOf(ElementType::GiftWrap);
        wrap->startHP = random.Int(3, 16);
        wrap->rootIndex = level->Index(from.x, from.y);
        wrap->color = Pick(*level->availableColors);
        for (int y = from.y; y < from.y + size.y; ++y) {
            for (int x = from.x; x < from.x + size.x; ++x) wrap->coords.push_back({x, y});
        }
        // All cells are checked before the first is changed; otherwise a return halfway would
        // leave a torn wrap.
        for (const auto [x, y] : wrap->coords) {
            if (!At({x, y})->elements->empty()) return;
        }
        for (const Coord cell : wrap->coords) At(cell)->SetLevelElement(ElementType::GiftWrap, 0, wrap);
        Ask(&CollectElementGoal::elementType, ElementType::GiftWrap, 1);
    }

    // Each column gets at most one spawner, in the cell with the highest y that is neither hole
    // nor floor. With a hole at y = 7 on a board 8 high, it sits at y = 6. About one column in
    // twenty goes without.
    void PlaceSpawners() {
        level->spawners.assign(level->tiles.size(), std::nullopt);
        for (int x = 0; x < level->width; ++x) {
            if (random.Int(20) == 0) continue;
            for (int y = level->height - 1; y >= 0; --y) {
                const LevelTile* tile = At({x, y}).get();
                if (dynamic_cast<const HoleTile*>(tile) || dynamic_cast<const FloorTile*>(tile)) continue;
                level->spawners[level->Index(x, y)].emplace(x, y);
                break;
            }
        }
    }

    void PlaceMovingGoals(MovingGoalType type) {
        const int wanted = random.Int(1, 4);
        int placed = 0;
        for (int attempt = 0; attempt < 10 && placed < wanted; ++attempt) {
            const Coord cell = AnyCell();
            // The goal replaces the candy's tile, so a cell with an element is passed over: the
            // element would vanish while its goal still counted it.
            if (!IsFree(cell, {1, 1}) || !At(cell)->elements->empty()) continue;
            const auto goal = std::make_shared<MovingGoalLevelTile>();
            goal->type = type;
            goal->startHP = random.Int(1, OriginalOf(type).startHealth + 1);
            At(cell) = goal;
            ++placed;
        }
        for (auto& spawner : level->spawners) {
            // About one spawner in three gets the item.
            if (!spawner || random.Int(3)) continue;
            LevelSpawnerItem& item = spawner->items.emplace_back();
            item.type = LevelSpawnerItem::MovingGoal;
            item.detail = static_cast<int>(type);
            item.hp = OriginalOf(type).startHealth;
            item.chance = 0.2f;
        }
        // The goal can ask for up to two more than stand on the board at the start.
        Ask(&CollectMovingGoal::movingGoalType, type, placed + random.Int(3));
    }

    // The amount is never zero, so Ask does add a goal, and Finish can count on it.
    void AskForCandies() {
        Ask(&CollectCandyGoal::candyType, Pick(*level->availableColors), random.Int(10, 40));
    }

    // Only a reference, so a draft mustn't outlive its generator. Make keeps to that by using up
    // the draft within one expression.
    const LevelGenerator& kinds;
    Engine::Random random;
    std::shared_ptr<Level> level;
};

std::shared_ptr<Level> LevelGenerator::Make(std::uint64_t seed) const { return Draft(*this, seed).Finish(); }

}  // namespace Game
