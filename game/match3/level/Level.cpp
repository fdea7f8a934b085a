#include "game/match3/level/Level.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "game/match3/level/SpecialBlockType.h"

namespace Rivoze::Source::Match3 {
namespace {

using Engine::NameOf;

template <class Kind>
const Kind* As(const auto& record) {
    return dynamic_cast<const Kind*>(record.get());
}

// --- Copies. What a copy leaves at its default, older tools did too; nothing reads it from a copy.

std::shared_ptr<LevelElement> CopyOf(const LevelElement& element) {
    auto copy = std::make_shared<LevelElement>();
    copy->elementType = element.elementType;
    copy->layer = LayerOf(element.elementType);
    copy->startHP = element.startHP;
    copy->groupNumber = element.groupNumber;
    return copy;
}

template <class Multi>
void CopyCells(const Multi& from, Multi& to) {
    to.rootIndex = from.rootIndex;
    to.sizeX = from.sizeX;
    to.sizeY = from.sizeY;
    to.coords = from.coords;
}

template <class Element>
std::shared_ptr<Element> CopyOfMulti(const Element& element) {
    auto copy = std::make_shared<Element>();
    copy->elementType = element.elementType;
    copy->startHP = element.startHP;
    copy->groupNumber = element.groupNumber;
    CopyCells<LevelElementMulti>(element, *copy);
    return copy;
}

std::shared_ptr<ElementList> CopyOf(const std::shared_ptr<ElementList>& elements) {
    auto copy = std::make_shared<ElementList>();
    if (!elements) return copy;
    for (const auto& element : *elements) {
        if (const auto* wrap = As<LevelGiftWrap>(element)) {
            auto wrapCopy = CopyOfMulti(*wrap);
            wrapCopy->color = wrap->color;
            copy->push_back(wrapCopy);
        } else if (const auto* multi = As<LevelElementMulti>(element)) {
            copy->push_back(CopyOfMulti(*multi));
        } else if (element) {
            copy->push_back(CopyOf(*element));
        }
    }
    return copy;
}

// A copy with the same fields, cells and elements apart.
template <class Kind>
std::shared_ptr<LevelTile> CopyAs(const Kind& tile) {
    auto copy = std::make_shared<Kind>(tile);
    if constexpr (std::is_base_of_v<MultiCell, Kind>) {
        copy->centerPoint = {};
        copy->allowMultiDamage = false;
    }
    copy->elements = CopyOf(tile.elements);
    return copy;
}

template <class... Kinds>
std::shared_ptr<LevelTile> CopyAsFirstOf(const std::shared_ptr<LevelTile>& tile) {
    std::shared_ptr<LevelTile> copy;
    const auto tryKind = [&]<class Kind>(const Kind* known) {
        if (!copy && known) copy = CopyAs(*known);
    };
    (tryKind(As<Kinds>(tile)), ...);
    return copy;
}

std::shared_ptr<LevelTile> CopyOf(const std::shared_ptr<LevelTile>& tile) {
    return CopyAsFirstOf<CandyTile, PowerupTile, ConfettiMachineTileMulti, JellyfishTileMulti,
                         SpecialBlockTileMulti, SpecialBlockTile, MovingGoalLevelTile, EmptyTile, HoleTile,
                         FloorTile, LevelTile>(tile);
}

template <class Kind>
void AddCopyOfGoal(const std::shared_ptr<Goal>& goal, std::vector<std::shared_ptr<Goal>>& goals) {
    if (const auto* known = As<Kind>(goal)) goals.push_back(std::make_shared<Kind>(*known));
}

}  // namespace

void LevelTile::SetLevelElement(ElementType type, int startHP, std::shared_ptr<LevelElement> instead) {
    if (!elements) elements = std::make_shared<ElementList>();
    if (type == ElementType::None) return elements->clear();
    if (!instead) {
        instead = std::make_shared<LevelElement>();
        instead->elementType = type;
        instead->layer = LayerOf(type);
        instead->startHP = startHP;
    }
    const auto known =
        std::ranges::find(*elements, type, [](const auto& element) { return element->elementType; });
    if (known == elements->end()) {
        elements->push_back(std::move(instead));
    } else {
        *known = std::move(instead);
    }
}

const LevelElementMulti* LevelTile::GetMultiElementOnLayer(int layer) const {
    if (!elements) return nullptr;
    for (const auto& element : *elements) {
        const auto* multi = As<LevelElementMulti>(element);
        if (multi && multi->layer == layer) return multi;
    }
    return nullptr;
}

LevelSpawner::LevelSpawner(int x, int y, const LevelSpawner& data) : x(x), y(y), items(data.items) {
    for (const auto& entry : data.queue) {
        if (auto copy = CopyAsFirstOf<CandyTile, PowerupTile, MovingGoalLevelTile>(entry)) {
            queue.push_back(std::move(copy));
        }
    }
}

Level::Level(std::string id) : id(std::move(id)), width(9), height(11), limit(20) {
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            auto candy = std::make_shared<CandyTile>();
            candy->type = CandyType::RandomCandy;
            tiles.push_back(std::move(candy));
            spawners.push_back(y == height - 1 ? std::optional(LevelSpawner(x, y)) : std::nullopt);
        }
    }
    goals.push_back(std::make_shared<CollectCandyGoal>());
    availableColors = {CandyColor::Red, CandyColor::Yellow, CandyColor::Blue, CandyColor::Green};
    availableBoosters.emplace();
    recordedSwaps.emplace();
    groupNumberCache.emplace();
}

Level::Level(const Level& other)
    : id(other.id),
      width(other.width),
      height(other.height),
      limitType(other.limitType),
      limit(other.limit),
      levelDifficulty(other.levelDifficulty),
      availableColors(other.availableColors),
      availableBoosters(other.availableBoosters),
      groupNumberCache(other.groupNumberCache) {
    for (const auto& tile : other.tiles) tiles.push_back(tile ? CopyOf(tile) : nullptr);
    for (const auto& spawner : other.spawners) {
        spawners.push_back(spawner ? std::optional(LevelSpawner(spawner->x, spawner->y, *spawner))
                                   : std::nullopt);
    }
    spawners.resize(static_cast<std::size_t>(width) * height);
    for (const auto& goal : other.goals) {
        AddCopyOfGoal<CollectCandyGoal>(goal, goals);
        AddCopyOfGoal<CollectElementGoal>(goal, goals);
        AddCopyOfGoal<CollectSpecialBlockGoal>(goal, goals);
        AddCopyOfGoal<CollectMovingGoal>(goal, goals);
    }
    if (goals.empty()) goals.push_back(std::make_shared<CollectCandyGoal>());
    AvailableColors();
    AvailableBoosters();
    recordedSwaps.emplace();
    if (other.recordedSwaps) {
        for (const RecordedSwap& swap : *other.recordedSwaps)
            recordedSwaps->push_back({swap.tile1, swap.tile2});
    }
    if (!groupNumberCache) groupNumberCache.emplace();
}

const std::vector<CandyColor>& Level::AvailableColors() {
    if (!availableColors) {
        availableColors = {CandyColor::Red, CandyColor::Green, CandyColor::Blue, CandyColor::Yellow};
    }
    return *availableColors;
}

const Engine::OrderedMap<BoosterType, bool>& Level::AvailableBoosters() {
    if (!availableBoosters || availableBoosters->Empty()) {
        availableBoosters = {{BoosterType::Dart, true},
                             {BoosterType::WaterGun, true},
                             {BoosterType::Mallet, true},
                             {BoosterType::Tornado, true}};
    }
    return *availableBoosters;
}

const LevelTile* Level::GetTile(int x, int y) const {
    if (!Contains(x, y)) return nullptr;
    const auto index = static_cast<std::size_t>(Index(x, y));
    return index < tiles.size() ? tiles[index].get() : nullptr;
}

std::string Level::ToString() const {
    const auto text = [](const auto& value) { return std::to_string(value); };
    const auto name = [](auto kind) { return std::string(NameOf(kind)); };
    std::string line = "ID: " + id + ", Width: " + text(width) + ", Height: " + text(height) +
                       ", Tiles: " + text(tiles.size()) + ", ";
    for (const auto& tile : tiles) {
        const std::string space = "Rivoze.Source.Match3.";
        if (const auto* candy = As<CandyTile>(tile)) line += space + "CandyTile " + name(candy->type);
        if (const auto* powerup = As<PowerupTile>(tile)) line += space + "PowerupTile " + name(powerup->type);
        if (const auto* goal = As<MovingGoalLevelTile>(tile))
            line += space + "MovingGoalLevelTile " + name(goal->type);
        if (const auto* block = As<SpecialBlockTile>(tile)) {
            const char* kind = As<ConfettiMachineTileMulti>(tile) ? "ConfettiMachineTileMulti "
                               : As<JellyfishTileMulti>(tile)     ? "JellyfishTileMulti "
                               : As<SpecialBlockTileMulti>(tile)  ? "SpecialBlockTileMulti "
                                                                  : "SpecialBlockTile ";
            line += space + kind + name(block->type);
        }
        if (const auto* living = As<LevelTileWithHealth>(tile)) line += " " + text(living->startHP);
    }
    line += "LimitType: " + name(limitType) + ", Limit: " + text(limit) +
            ", LevelDifficulty: " + name(levelDifficulty) + ", Goals: ";
    for (const auto& goal : goals) line += goal->ToString() + " - " + text(goal->priority) + ".";
    line += "availableColors: " + text(availableColors ? availableColors->size() : 0) + " ";
    for (const CandyColor color : availableColors.value_or(std::vector<CandyColor>()))
        line += name(color) + ".";
    line += "availableBoosters: ";
    if (availableBoosters) {
        for (const auto& [booster, allowed] : *availableBoosters)
            line += name(booster) + (allowed ? "-True." : "-False.");
    }
    return line;
}

}  // namespace Rivoze::Source::Match3
