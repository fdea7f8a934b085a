/*
 * Gives collection goals their progress and their texts. Kind returns the bare name of what is
 * wanted, while ToString puts it into a sentence with the amount through the shared Collect
 * template.
 */
#include "game/match3/level/Goals.h"

#include "engine/core/EnumNames.h"
#include "game/match3/level/SpecialBlockType.h"

namespace Rivoze::Source::Match3 {
namespace {

// An amount of 20 and a kind named Blue give "Collect 20 Blue".
template <class Kind>
std::string Collect(int amount, Kind kind) {
    return "Collect " + std::to_string(amount) + " " + std::string(Engine::NameOf(kind));
}

}  // namespace

// A kind not collected yet has no entry in the map, which counts as 0. The state is const, so find
// is used where the index operator would insert.
int CollectSpecialBlockGoal::Collected(const GameState& state) const {
    const auto count = state.collectedSpecialBlocks.find(specialBlockType);
    return count == state.collectedSpecialBlocks.end() ? 0 : count->second;
}

std::string CollectCandyGoal::Kind() const {
    // Named by its number as a CandyType, whereas ToString names the value unconverted.
    return std::string(Engine::NameOf(static_cast<CandyType>(candyType)));
}
std::string CollectElementGoal::Kind() const { return std::string(Engine::NameOf(elementType)); }
std::string CollectSpecialBlockGoal::Kind() const { return std::string(Engine::NameOf(specialBlockType)); }
std::string CollectMovingGoal::Kind() const { return std::string(Engine::NameOf(movingGoalType)); }

std::string CollectCandyGoal::ToString() const { return Collect(amount, candyType); }
std::string CollectElementGoal::ToString() const { return Collect(amount, elementType); }
std::string CollectSpecialBlockGoal::ToString() const { return Collect(amount, specialBlockType); }
std::string CollectMovingGoal::ToString() const { return Collect(amount, movingGoalType); }

}  // namespace Rivoze::Source::Match3
