#pragma once

#include <cstdint>
#include <vector>

#include "engine/data/Members.h"

namespace protos {
enum AwardType : int;
}

namespace Rules {

struct StoreBonusStep {
    static auto Fields() {
        return Engine::Members<&StoreBonusStep::minMatchLevel, &StoreBonusStep::coinBonus,
                               &StoreBonusStep::ticketBonus>();
    }
    int minMatchLevel = 0;
    float coinBonus = 0, ticketBonus = 0;
};

// A pack brings as much play at every level: its tickets and coins grow with the player. Everybody who shows
// or gives what the shop and live offers hold reckons here.
struct StoreBonus {
    static auto Fields() { return Engine::Members<&StoreBonus::storeBonus>(); }
    void Check() const;

    // Leagues add their division's share to what is there then.
    std::int64_t AmountAt(int matchLevel, protos::AwardType award, std::int64_t amount,
                          float divisionBonus = 0) const;

    std::vector<StoreBonusStep> storeBonus;
};

}  // namespace Rules
