#include "rules/FeatureUnlocks.h"

#include <set>

#include "rules/Tables.h"

namespace Rules {

void FeatureUnlocks::Check() const {
    std::set<std::string> names;
    for (const FeatureUnlockInfo& feature : features) {
        if (!names.insert(feature.name).second) throw Engine::DataError("is listed twice", feature.name);
        ExpectAtLeast(0, feature.unlockLevel, feature.name.c_str());
    }
}

}  // namespace Rules
