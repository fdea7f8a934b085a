#pragma once

#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// What a spawner brings, and how often each of it: shares of one.
namespace SpawnerItems {

// All come equally often.
void Share(LevelSpawner& spawner);
// Gives one another share; the others have the rest, and keep their proportions.
void SetChance(LevelSpawner& spawner, std::size_t item, float chance);
void Add(LevelSpawner& spawner, LevelSpawnerItem item);
// The last one stays.
void Remove(LevelSpawner& spawner, std::size_t item);

}  // namespace SpawnerItems

}  // namespace Rivoze::Source::Match3
