/*
 * Files pieces in lists by kind and answers questions from them. RegisterTile and UnRegisterTile
 * find the lists through the piece's type at run time, and the getters return new lists of
 * pointers that later changes do not touch. Whether a piece is covered is asked of the grid each
 * time, so pieces need not be filed anew when a cover comes or goes. The pieces are not owned
 * here.
 */
#include "game/match3/board/BoardPieces.h"

#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

namespace {

template <class Piece>
void AddOnce(std::vector<Piece*>& list, Piece* piece) {
    // Registering a piece again thus leaves one entry in its old place, though it gets a new
    // number.
    if (std::ranges::find(list, piece) == list.end()) list.push_back(piece);
}

template <class Kinds, class Fits>
bool AnyOf(const Kinds& kinds, Fits&& fits) {
    return std::ranges::any_of(kinds, [&](const auto& kind) {
        return std::ranges::any_of(kind.second, [&](const auto* piece) { return fits(*piece); });
    });
}

// A kind that has never come has no list and gives an empty result. The decltype only names the
// list's type and reads nothing, so it may stand before the null check.
template <class Kinds, class Kind>
auto Uncovered(const Kinds& kinds, Kind kind, const BoardGrid& grid) {
    const auto* list = kinds.Find(kind);
    std::remove_cvref_t<decltype(*list)> found;
    if (!list) return found;
    for (auto* piece : *list) {
        if (!grid.IsCovered(*piece)) found.push_back(piece);
    }
    return found;
}

}  // namespace

void BoardPieces::RegisterTile(Tile& tile) {
    tile.tileID = tilesRegistered++;
    // These are separate tests, not a chain, so a piece that fits several types is filed under
    // each.
    if (Candy* candy = As<Candy>(&tile)) AddOnce(candies[candy->color], candy);
    if (Powerup* powerup = As<Powerup>(&tile)) AddOnce(powerups[powerup->type], powerup);
    if (MovingGoal* goal = As<MovingGoal>(&tile)) AddOnce(movingGoals[goal->type], goal);
    if (Element* element = As<Element>(&tile)) AddOnce(elements[element->type], element);
    if (SpecialBlock* block = As<SpecialBlock>(&tile)) {
        // Filed under what the block counts as, which need not be its type.
        // GetSpecialBlocksByGroup goes by the type itself and therefore searches everyBlock.
        AddOnce(specialBlocks[block->CountsAs()], block);
        AddOnce(everyBlock, block);
    }
}

// Looks under the colour or type that the piece has now. If that changed while it was registered,
// the search would miss it, log the warning and leave the old entry behind. A list that becomes
// empty stays in the map.
void BoardPieces::UnRegisterTile(Tile& tile) {
    const auto leave = [&](auto& kinds, auto* piece, auto kind) {
        auto* list = kinds.Find(kind);
        if (list && std::erase(*list, piece)) return;
        Engine::LogWarning("Warning! Tried to remove " + tile.ToString() +
                           " from board collection but it wasn't there!! :o ");
    };
    if (Candy* candy = As<Candy>(&tile)) leave(candies, candy, candy->color);
    if (Powerup* powerup = As<Powerup>(&tile)) leave(powerups, powerup, powerup->type);
    if (MovingGoal* goal = As<MovingGoal>(&tile)) leave(movingGoals, goal, goal->type);
    if (Element* element = As<Element>(&tile)) leave(elements, element, element->type);
    // The block stays in everyBlock, where GetSpecialBlocksByGroup still reads its type and group,
    // so it has to stay alive until Clear.
    if (SpecialBlock* block = As<SpecialBlock>(&tile)) leave(specialBlocks, block, block->CountsAs());
}

void BoardPieces::Clear() {
    candies.Clear(), powerups.Clear(), specialBlocks.Clear(), movingGoals.Clear(), elements.Clear();
    everyBlock.clear();
}

std::vector<Candy*> BoardPieces::GetCandies() const {
    std::vector<Candy*> free;
    for (const auto& [color, list] : candies) {
        for (Candy* candy : list) {
            if (!candy->DamageLocked() && !grid.IsCovered(*candy)) free.push_back(candy);
        }
    }
    return free;
}

// Locked powerups are included here, unlike candies in GetCandies; GetRandomPowerup sorts them out
// itself.
std::vector<Powerup*> BoardPieces::GetPowerups() const {
    std::vector<Powerup*> free;
    for (const auto& [type, list] : powerups) {
        for (Powerup* powerup : list) {
            if (!grid.IsCovered(*powerup)) free.push_back(powerup);
        }
    }
    return free;
}

std::vector<Powerup*> BoardPieces::GetPowerups(PowerupType type) const {
    return Uncovered(powerups, type, grid);
}

std::vector<Candy*> BoardPieces::GetCandies(CandyColor color) const {
    return Uncovered(candies, color, grid);
}
std::vector<SpecialBlock*> BoardPieces::GetSpecialBlocks(SpecialBlockType type) const {
    return Uncovered(specialBlocks, type, grid);
}
std::vector<MovingGoal*> BoardPieces::GetMovingGoals(MovingGoalType type) const {
    return Uncovered(movingGoals, type, grid);
}

std::vector<SpecialBlock*> BoardPieces::GetSpecialBlocksByGroup(SpecialBlockType type,
                                                                int groupNumber) const {
    std::vector<SpecialBlock*> group;
    std::ranges::copy_if(everyBlock, std::back_inserter(group), [&](const SpecialBlock* block) {
        return block->type == type && block->groupNumber == groupNumber;
    });
    return group;
}

// The question goes to the element's cell, so an element that itself lies over the piece counts as
// covered even with nothing on top of it.
std::vector<Element*> BoardPieces::GetElementsOnTop(ElementType type) const {
    std::vector<Element*> covered;
    const auto* list = elements.Find(type);
    if (!list) return covered;
    std::ranges::copy_if(*list, std::back_inserter(covered),
                         [this](const Element* element) { return grid.IsCovered(*element); });
    return covered;
}

// Counts covered goals too, unlike GetMovingGoals; a kind that never came gives 0.
int BoardPieces::NumMovingGoalsOnBoard(MovingGoalType type) const {
    const auto* list = movingGoals.Find(type);
    return list ? static_cast<int>(list->size()) : 0;
}

bool BoardPieces::IsAnyElementAtWork() const {
    return AnyOf(elements, [](const Element& element) { return element.DamageLocked(); });
}

bool BoardPieces::IsAnyGoalLeaving() const {
    return AnyOf(movingGoals, [](const MovingGoal& goal) { return goal.IsLeaving(); });
}

Candy* BoardPieces::GetRandomCandy() const {
    auto free = GetCandies();
    // Shuffles a copy, so the registered order stays. The first that fits in a shuffled list is a
    // fair pick among all that fit; with none the answer is null.
    Engine::ListShuffle::Shuffle(free);
    const auto found =
        std::ranges::find_if(free, [](const Candy* candy) { return candy->ThreatCount() == 0; });
    return found == free.end() ? nullptr : *found;
}

Powerup* BoardPieces::GetRandomPowerup() const {
    auto free = GetPowerups();
    Engine::ListShuffle::Shuffle(free);
    const auto found =
        std::ranges::find_if(free, [](const Powerup* powerup) { return !powerup->DamageLocked(); });
    return found == free.end() ? nullptr : *found;
}

}  // namespace Rivoze::Source::Match3
