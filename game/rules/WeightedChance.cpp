#include "game/rules/WeightedChance.h"

#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/storage/FileUtils.h"

namespace Game {

WeightedChance WeightedChance::Load(const std::string& name) {
    const std::string path = "WeightedChanceTables/" + name;
    auto table = Engine::FileUtils::LoadJsonFile<WeightedChance>(path);
    if (!table) Engine::LogError("There is no table '" + path + "'");
    return table.value_or(WeightedChance());
}

const WeightChanceElement* WeightedChance::GetRandomElement() const {
    int total = 0;
    for (const WeightChanceElement& element : chanceList) total += element.weight;
    int draw = Engine::Randoms::Current().play.Int(total);
    for (const WeightChanceElement& element : chanceList) {
        if (draw < element.weight) return &element;
        draw -= element.weight;
    }
    return nullptr;
}

std::vector<WeightChanceElement> WeightedChance::GetRandomElements(int numDraws) const {
    std::vector<WeightChanceElement> drawn;
    for (int i = 0; i < numDraws; ++i) {
        if (const WeightChanceElement* element = GetRandomElement()) drawn.push_back(*element);
    }
    return drawn;
}

int WeightedChance::GetAwardForIdentifier(std::string_view identifier) const {
    for (const WeightChanceElement& element : chanceList) {
        if (element.identifier == identifier) return element.value;
    }
    return 0;
}

}  // namespace Game
