#pragma once

#include <memory>

#include "engine/data/Json.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// How a level stands in its file: see `LevelFile`. Throws DataError for what can't be one.
std::shared_ptr<Level> LevelFromJson(const Engine::Json& json);
Engine::Json LevelToJson(const Level& level);

}  // namespace Rivoze::Source::Match3
