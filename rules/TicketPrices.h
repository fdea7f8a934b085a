#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"

namespace protos {
enum AwardType : int;
}

namespace Rules {

struct TicketPrice {
    static auto Fields() { return Engine::Members<&TicketPrice::award, &TicketPrice::tickets>(); }
    std::string award;  // by its name; see Goods.h
    int tickets = 0;
};

// What boosters and power-ups cost in tickets. They are sold in packs.
class TicketPrices {
public:
    static auto Fields() { return Engine::Members<&TicketPrices::packSize, &TicketPrices::packPrices>(); }
    void Check() const;

    // What isn't for sale throws std::out_of_range.
    int PackPriceOf(protos::AwardType award) const;

    int packSize = 0;
    std::vector<TicketPrice> packPrices;
};

}  // namespace Rules
