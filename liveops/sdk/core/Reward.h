#pragma once

#include <cstdint>
#include <string>

#include "engine/data/Members.h"

namespace VUV::Liveops {

// A prize: {"id": "AWARD_COINS", "quantity": 5000, "category": "award"}
struct Reward {
    std::string id;
    int quantity = 0;
    std::string category;

    static auto Fields() { return Engine::Members<&Reward::id, &Reward::quantity, &Reward::category>(); }
};

}  // namespace VUV::Liveops
