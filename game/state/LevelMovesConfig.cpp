#include "game/state/LevelMovesConfig.h"

#include <charconv>
#include <nlohmann/json.hpp>
#include <vector>

#include "engine/data/ReadData.h"

namespace Game {

namespace {

struct LevelMoveData {
    static auto Fields() { return Engine::Members<&LevelMoveData::level, &LevelMoveData::moves>(); }
    int level = 0, moves = 0;
};

struct ConfigRecord {
    static auto Fields() { return Engine::Members<&ConfigRecord::version, &ConfigRecord::movesByLevel>(); }
    std::string version;
    std::vector<LevelMoveData> movesByLevel;
};

}  // namespace

void LevelMovesConfig::Apply(const Engine::Json& config) {
    const auto record = Engine::ReadAs<ConfigRecord>(config);
    std::map<int, int> read;
    for (const LevelMoveData& row : record.movesByLevel) {
        if (row.moves < 1)
            throw Engine::DataError("would be lost as it begins", "level " + std::to_string(row.level));
        if (!read.emplace(row.level, row.moves).second)
            throw Engine::DataError("is listed twice", "level " + std::to_string(row.level));
    }
    moves = std::move(read);
    version = record.version;
}

std::optional<int> LevelMovesConfig::For(std::string_view level) const {
    int number = 0;
    const auto [end, error] = std::from_chars(level.data(), level.data() + level.size(), number);
    if (error != std::errc() || end != level.data() + level.size()) return std::nullopt;
    const auto row = moves.find(number);
    return row == moves.end() ? std::nullopt : std::optional(row->second);
}

}  // namespace Game
