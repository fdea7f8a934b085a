/*
 * Draws outcomes in proportion to their weights. GetRandomElement does the draw; GetRandomElements
 * repeats it, and MonteCarlo averages the values that those draws bring. Check keeps weights from
 * being negative and their sum above 0, which the draw relies on.
 */
#include "rules/WeightedChance.h"

#include "rules/Tables.h"

namespace Rules {

WeightedChance WeightedChance::Load(const std::string& name) {
    return LoadTable<WeightedChance>("WeightedChanceTables/" + name);
}

void WeightedChance::Check() const {
    ExpectAtLeast(0, chanceList, &WeightChanceElement::weight, "chanceList: weight");
    ExpectAtLeast(1, TotalWeight(), "the sum of the weights");
}

int WeightedChance::TotalWeight() const {
    int total = 0;
    for (const WeightChanceElement& element : chanceList) total += element.weight;
    return total;
}

const WeightChanceElement* WeightedChance::GetRandomElement(Engine::Random& random) const {
    int draw = random.Int(TotalWeight());
    // Each element takes as many numbers as it weighs. With weights 2, 3 and 5, a draw of 4 passes
    // the first, becomes 2 and falls to the second. A weight of 0 is never hit.
    for (const WeightChanceElement& element : chanceList) {
        if (draw < element.weight) return &element;
        draw -= element.weight;
    }
    return nullptr;
}

std::vector<WeightChanceElement> WeightedChance::GetRandomElements(int numDraws,
                                                                   Engine::Random& random) const {
    std::vector<WeightChanceElement> drawn;
    for (int i = 0; i < numDraws; ++i) {
        // Every draw is made from the full table, so an element can come several times.
        if (const WeightChanceElement* element = GetRandomElement(random)) drawn.push_back(*element);
    }
    return drawn;
}

std::vector<WeightChanceElement> WeightedChance::GetShuffledChanceElements() const {
    std::vector<WeightChanceElement> shuffled = chanceList;
    Engine::ListShuffle::Shuffle(shuffled);
    return shuffled;
}

float WeightedChance::MonteCarlo(int numDraws, Engine::Random& random) const {
    std::int64_t sum = 0;
    const std::vector<WeightChanceElement> drawn = GetRandomElements(numDraws, random);
    for (const WeightChanceElement& element : drawn) sum += element.value;
    // Divides by the draws that brought something, which also keeps an empty table from dividing
    // by 0.
    return drawn.empty() ? 0 : static_cast<float>(sum) / static_cast<float>(drawn.size());
}

int WeightedChance::GetAwardForIdentifier(std::string_view identifier) const {
    for (const WeightChanceElement& element : chanceList) {
        if (element.identifier == identifier) return element.value;
    }
    return 0;
}

}  // namespace Rules
