/*
 * Picks entries from a table at random, each in proportion to its weight, and looks up values by
 * identifier.
 */
#include "game/rules/WeightedChance.h"

#include "engine/core/Random.h"
#include "game/rules/Tables.h"

namespace Game {

WeightedChance WeightedChance::Load(const std::string& name) {
    return LoadTable<WeightedChance>("WeightedChanceTables/" + name);
}

void WeightedChance::Check() const {
    ExpectAtLeast(0, chanceList, &WeightChanceElement::weight, "chanceList: weight");
    // A table whose weights are all 0 would leave nothing to draw.
    ExpectAtLeast(1, TotalWeight(), "the sum of the weights");
}

int WeightedChance::TotalWeight() const {
    int total = 0;
    for (const WeightChanceElement& element : chanceList) total += element.weight;
    return total;
}

const WeightChanceElement* WeightedChance::GetRandomElement() const {
    int draw = Engine::Randoms::Current().play.Int(TotalWeight());
    for (const WeightChanceElement& element : chanceList) {
        // With weights 2, 3 and 5, a draw of 4 passes the first entry, becomes 2 and picks the
        // second. An entry of weight 0 is passed over.
        if (draw < element.weight) return &element;
        draw -= element.weight;
    }
    return nullptr;
}

std::vector<WeightChanceElement> WeightedChance::GetRandomElements(int numDraws) const {
    std::vector<WeightChanceElement> drawn;
    for (int i = 0; i < numDraws; ++i) {
        // Draws are independent, so an entry can come up more than once. Failed draws are left
        // out, which makes the list shorter than numDraws.
        if (const WeightChanceElement* element = GetRandomElement()) drawn.push_back(*element);
    }
    return drawn;
}

int WeightedChance::GetAwardForIdentifier(std::string_view identifier) const {
    // The first match wins. An unknown identifier gives 0, just like an entry worth 0.
    for (const WeightChanceElement& element : chanceList) {
        if (element.identifier == identifier) return element.value;
    }
    return 0;
}

}  // namespace Game
