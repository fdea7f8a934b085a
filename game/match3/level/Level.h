#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/data/Members.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/Goals.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

// --- What lies on or under a cell's piece

struct LevelElement {
    static auto Fields() {
        return Engine::Members<&LevelElement::elementType, &LevelElement::layer, &LevelElement::startHP,
                               &LevelElement::groupNumber>();
    }
    virtual ~LevelElement() = default;

    ElementType elementType = ElementType::None;
    int layer = unsetLayer;
    int startHP = 1;
    int groupNumber = -1;

    static constexpr int unsetLayer = -999;
};

// What a record that covers several cells adds. All cells that it covers hold the same record.
struct MultiCell {
    int rootIndex = -1;  // of the cell that holds the piece
    int sizeX = 2, sizeY = 2;
    std::vector<Coord> coords;
    // Kept for the files; pieces go by their own.
    Engine::Vec3 centerPoint;
    bool allowMultiDamage = false;
};

struct LevelElementMulti : LevelElement, MultiCell {
    static auto Fields() {
        using Self = LevelElementMulti;
        return LevelElement::Fields() +
               Engine::Members<&Self::rootIndex, &Self::sizeX, &Self::sizeY, &Self::coords,
                               &Self::centerPoint, &Self::allowMultiDamage>();
    }
};

struct LevelGiftWrap : LevelElementMulti {
    static auto Fields() { return LevelElementMulti::Fields() + Engine::Members<&LevelGiftWrap::color>(); }

    CandyColor color = CandyColor::Blue;
};

// --- Cells

using ElementList = std::vector<std::shared_ptr<LevelElement>>;

// A cell without a piece. Others say which piece stands there.
struct LevelTile {
    static auto Fields() { return Engine::Members<Engine::As("Elements", &LevelTile::elements)>(); }
    virtual ~LevelTile() = default;

    // Puts an element of that type into the cell in place of an earlier one; None takes all away.
    void SetLevelElement(ElementType type, int startHP, std::shared_ptr<LevelElement> instead = nullptr);
    const LevelElementMulti* GetMultiElementOnLayer(int layer) const;

    // Cells painted over one another may share the list itself.
    std::shared_ptr<ElementList> elements = std::make_shared<ElementList>();
};

struct LevelTileWithHealth : LevelTile {
    static auto Fields() { return LevelTile::Fields() + Engine::Members<&LevelTileWithHealth::startHP>(); }
    int startHP = 1;
};

struct CandyTile : LevelTileWithHealth {
    static auto Fields() { return LevelTileWithHealth::Fields() + Engine::Members<&CandyTile::type>(); }
    CandyType type = CandyType::BlueCandy;
};

struct PowerupTile : LevelTileWithHealth {
    static auto Fields() { return LevelTileWithHealth::Fields() + Engine::Members<&PowerupTile::type>(); }
    PowerupType type = PowerupType::HorizontalFirework;
};

struct SpecialBlockTile : LevelTileWithHealth {
    static auto Fields() {
        return LevelTileWithHealth::Fields() +
               Engine::Members<&SpecialBlockTile::groupNumber, &SpecialBlockTile::type>();
    }
    int groupNumber = -1;
    SpecialBlockType type{};
};

struct SpecialBlockTileMulti : SpecialBlockTile, MultiCell {
    static auto Fields() {
        using Self = SpecialBlockTileMulti;
        return SpecialBlockTile::Fields() +
               Engine::Members<&Self::rootIndex, &Self::sizeX, &Self::sizeY, &Self::coords,
                               &Self::centerPoint, &Self::allowMultiDamage>();
    }
};

struct ConfettiMachineTileMulti : SpecialBlockTileMulti {
    static auto Fields() {
        return SpecialBlockTileMulti::Fields() + Engine::Members<&ConfettiMachineTileMulti::direction>();
    }
    ConfettiMachineTileMulti() { sizeX = 9, sizeY = 1; }
    CardinalDirection direction = CardinalDirection::Left;
};

struct JellyfishTileMulti : SpecialBlockTileMulti {
    static auto Fields() {
        return SpecialBlockTileMulti::Fields() + Engine::Members<&JellyfishTileMulti::color>();
    }
    JellyfishTileMulti() { sizeX = 9, sizeY = 1; }
    CandyColor color = CandyColor::Blue;
};

struct MovingGoalLevelTile : LevelTileWithHealth {
    static auto Fields() {
        return LevelTileWithHealth::Fields() + Engine::Members<&MovingGoalLevelTile::type>();
    }
    MovingGoalType type = MovingGoalType::Snowcone;
};

struct HoleTile : LevelTile {};
struct EmptyTile : LevelTile {};
struct FloorTile : LevelTile {};

// --- Spawners

struct LevelSpawnerItem {
    static auto Fields() {
        using Self = LevelSpawnerItem;
        return Engine::Members<Engine::As("Type", &Self::type), Engine::As("Detail", &Self::detail),
                               Engine::As("HP", &Self::hp), Engine::As("Chance", &Self::chance),
                               Engine::As("Max", &Self::max)>();
    }
    enum Type { Candy, Powerup, MovingGoal };

    int type = Candy;
    // The kind's number; for a candy, that of RandomCandy draws a colour.
    int detail = static_cast<int>(CandyColor::RandomCandy);
    int hp = 1;
    float chance = 1;
    int max = -1;  // only the editor heeds it
};

struct LevelSpawner {
    static auto Fields() {
        using Self = LevelSpawner;
        return Engine::Members<&Self::x, &Self::y, Engine::As("Items", &Self::items),
                               Engine::As("Queue", &Self::queue)>();
    }
    LevelSpawner() = default;
    LevelSpawner(int x, int y) : x(x), y(y), items(1) {}
    // A copy for a board, which may use up its queue.
    LevelSpawner(int x, int y, const LevelSpawner& data);

    int x = 0, y = 0;
    std::vector<LevelSpawnerItem> items;
    std::vector<std::shared_ptr<LevelTile>> queue;
};

struct RecordedSwap {
    static auto Fields() {
        using Self = RecordedSwap;
        return Engine::Members<&Self::tile1, &Self::tile2, Engine::As("UseBooster", &Self::useBooster),
                               Engine::As("BoosterType", &Self::boosterType)>();
    }
    Coord tile1, tile2;
    bool useBooster = false;
    BoosterType boosterType = BoosterType::Dart;
};

// One level: its cells, what refills them, what it asks for and how long it may take.
class Level {
public:
    static auto Fields() {
        return Engine::Members<&Level::id, &Level::width, &Level::height, &Level::tiles, &Level::spawners,
                               &Level::limitType, &Level::limit, &Level::levelDifficulty, &Level::goals,
                               &Level::availableColors, &Level::availableBoosters, &Level::recordedSwaps,
                               &Level::groupNumberCache>();
    }

    Level() = default;
    // A new level: all sweets, spawners along the top, one goal.
    explicit Level(std::string id);
    // A deep copy. Each cell gets records of its own, and recorded booster uses become plain swaps.
    Level(const Level& other);
    Level& operator=(Level&&) = default;
    Level(Level&&) = default;

    // Never absent: a level that lists none has the four usual colours, and all boosters.
    const std::vector<CandyColor>& AvailableColors();
    const Engine::OrderedMap<BoosterType, bool>& AvailableBoosters();

    bool Contains(int x, int y) const { return x >= 0 && x < width && y >= 0 && y < height; }
    int Index(int x, int y) const { return x + y * width; }
    // None outside the level.
    const LevelTile* GetTile(int x, int y) const;

    std::string ToString() const;

    std::string id;
    int width = 0, height = 0;
    std::vector<std::shared_ptr<LevelTile>> tiles;
    std::vector<std::optional<LevelSpawner>> spawners;
    LimitType limitType = LimitType::Moves;
    int limit = 0;
    LevelDifficulty levelDifficulty = LevelDifficulty::Easy;
    std::vector<std::shared_ptr<Goal>> goals;
    std::optional<std::vector<CandyColor>> availableColors;
    std::optional<Engine::OrderedMap<BoosterType, bool>> availableBoosters;
    std::optional<std::vector<RecordedSwap>> recordedSwaps;
    std::optional<std::vector<int>> groupNumberCache;
};

}  // namespace Rivoze::Source::Match3
