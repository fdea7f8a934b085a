#include "game/editor/SpawnerItems.h"

#include <algorithm>
#include <cmath>

namespace Rivoze::Source::Match3::SpawnerItems {
namespace {

// Halves go to the even neighbour.
float InHundredths(float share) { return std::nearbyint(share * 100) / 100; }

}  // namespace

void Share(LevelSpawner& spawner) {
    for (LevelSpawnerItem& item : spawner.items)
        item.chance = InHundredths(1.0f / static_cast<float>(spawner.items.size()));
}

void SetChance(LevelSpawner& spawner, std::size_t item, float chance) {
    if (spawner.items.size() < 2) return;
    float others = 0;
    for (std::size_t i = 0; i < spawner.items.size(); ++i) {
        if (i != item) others += spawner.items[i].chance;
    }
    chance = std::clamp(chance, 0.0f, 1.0f);
    const float equal = 1.0f / static_cast<float>(spawner.items.size() - 1);
    // Rounded, they would drift apart with every step of a button.
    for (LevelSpawnerItem& other : spawner.items)
        other.chance = (1 - chance) * (others > 0 ? other.chance / others : equal);
    spawner.items[item].chance = chance;
}

void Add(LevelSpawner& spawner, LevelSpawnerItem item) {
    spawner.items.push_back(item);
    Share(spawner);
}

void Remove(LevelSpawner& spawner, std::size_t item) {
    if (spawner.items.size() < 2) return;
    spawner.items.erase(spawner.items.begin() + static_cast<std::ptrdiff_t>(item));
    Share(spawner);
}

}  // namespace Rivoze::Source::Match3::SpawnerItems
