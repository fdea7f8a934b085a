#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Members.h"

namespace Rules {

struct FeatureUnlockInfo {
    static auto Fields() {
        using Self = FeatureUnlockInfo;
        return Engine::Members<&Self::name, &Self::unlockLevel, &Self::icon>();
    }
    std::string name;
    int unlockLevel = 0;
    std::string icon;  // the picture that announces it; without one nothing does
};

// After which levels the parts of the game open.
struct FeatureUnlocks {
    static auto Fields() { return Engine::Members<&FeatureUnlocks::features>(); }
    void Check() const;

    // To somebody whose next level is this one. What isn't listed is open to nobody.
    bool IsOpen(std::string_view name, int matchLevel) const;

    std::vector<FeatureUnlockInfo> features;
};

}  // namespace Rules
