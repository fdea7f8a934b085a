#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Result.h"
#include "engine/data/Members.h"
#include "rules/RaidPrizes.h"

namespace protos {
class RaidNextTarget;
class RaidResponse;
}  // namespace protos

namespace Game {

// Whom a raid goes to, and the most coins that it can bring.
struct RaidTarget {
    static auto Fields() {
        return Engine::Members<&RaidTarget::name, &RaidTarget::picture, &RaidTarget::maxReward>();
    }
    static RaidTarget From(const protos::RaidNextTarget& target);

    std::string name;
    std::string picture;  // see ProfilePictures.h
    std::int64_t maxReward = 0;
};

// One raid, decided before its first card is turned. What it pays is what its cards say: there is no second
// number that could differ.
struct RaidGameData {
    // An error for an answer that can't be played, or whose cards promise something else than it pays.
    static Engine::Result<RaidGameData> From(const protos::RaidResponse& answer, RaidTarget rival);

    int Reward() const { return prizes.Won(); }

    Rules::RaidPrizes prizes;
    int raidBinLevelAfterRaid = 0;
    int raidBinSizeAfterRaid = 0;  // 0 leaves it as it is
    RaidTarget rival;
    std::optional<RaidTarget> nextRival;  // none: the next bot
};

}  // namespace Game
