#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Random.h"
#include "engine/data/Members.h"

namespace Rules {

// One possible outcome of a draw.
struct WeightChanceElement {
    static auto Fields() {
        using Self = WeightChanceElement;
        return Engine::Members<&Self::identifier, &Self::weight, &Self::value>();
    }
    std::string identifier;
    int weight = 0;  // against the others'
    int value = 0;
};

// A small table to draw from, with the given generator.
class WeightedChance {
public:
    static auto Fields() { return Engine::Members<&WeightedChance::chanceList>(); }

    WeightedChance() = default;
    explicit WeightedChance(std::vector<WeightChanceElement> chanceList)
        : chanceList(std::move(chanceList)) {}

    // One of the game's own: "PowerUpTickets".
    static WeightedChance Load(const std::string& name);
    void Check() const;

    // None from an empty table, or one without weights.
    const WeightChanceElement* GetRandomElement(Engine::Random& random) const;
    std::vector<WeightChanceElement> GetRandomElements(int numDraws, Engine::Random& random) const;
    // Each of them once, in any order. Promised to other programs.
    std::vector<WeightChanceElement> GetShuffledChanceElements() const;
    // What a draw brings on the average, as so many of them show. 0 where nothing can be drawn.
    // Promised to other programs.
    float MonteCarlo(int numDraws, Engine::Random& random) const;
    // The value of the first of that name, or 0.
    int GetAwardForIdentifier(std::string_view identifier) const;

    std::vector<WeightChanceElement> chanceList;

private:
    int TotalWeight() const;
};

}  // namespace Rules
