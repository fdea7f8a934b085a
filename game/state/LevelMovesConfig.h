#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Json.h"

namespace Game {

// The game server may give levels more or fewer moves than their files say.
class LevelMovesConfig {
public:
    // Takes the server's configuration "LevelMovesConfig". One that can't be read throws, and changes
    // nothing.
    void Apply(const Engine::Json& config);

    // By the level's name; none for a level that keeps its own, or whose name is no number.
    std::optional<int> For(std::string_view level) const;
    const std::string& Version() const { return version; }

private:
    std::map<int, int> moves;
    std::string version;
};

}  // namespace Game
