/*
 * Decides by name and level whether a part of the game is open.
 */
#include "rules/FeatureUnlocks.h"

#include <algorithm>
#include <set>

#include "rules/Tables.h"

namespace Rules {

void FeatureUnlocks::Check() const {
    std::set<std::string> names;
    for (const FeatureUnlockInfo& feature : features) {
        // IsOpen stops at the first match, so a second entry would never count.
        if (!names.insert(feature.name).second) throw Engine::DataError("is listed twice", feature.name);
        ExpectAtLeast(0, feature.unlockLevel, feature.name.c_str());
    }
}

bool FeatureUnlocks::IsOpen(std::string_view name, int matchLevel) const {
    const auto feature = std::ranges::find(features, name, &FeatureUnlockInfo::name);
    // Strictly greater: with unlockLevel 10, a player whose next level is 10 still waits, and 11
    // opens it.
    return feature != features.end() && matchLevel > feature->unlockLevel;
}

}  // namespace Rules
