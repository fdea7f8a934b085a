#include "game/state/FeatureUnlockData.h"

#include <algorithm>

#include "game/state/PlayerData.h"

namespace Game {

const FeatureUnlockInfo* FeatureUnlockData::Find(std::string_view name) const {
    const auto feature = std::ranges::find(features, name, &FeatureUnlockInfo::name);
    return feature == features.end() || !IsFeatureFlagEnabled(name) ? nullptr : &*feature;
}

bool FeatureUnlockData::FeatureUnlocked(std::string_view name, std::optional<int> level) const {
    return Find(name) && level.value_or(playerData.matchLevel.Get()) > GetFeatureUnlockLevel(name);
}

int FeatureUnlockData::GetFeatureUnlockLevel(std::string_view name) const {
    const FeatureUnlockInfo* feature = Find(name);
    if (!feature) return -1;
    const int* told = unlockLevels.Find(name);
    return told ? *told : feature->unlockLevel;
}

Engine::Name FeatureUnlockData::GetFeatureIcon(std::string_view name) const {
    const FeatureUnlockInfo* feature = Find(name);
    return feature ? Engine::Name(feature->icon) : Engine::Name();
}

std::vector<FeatureUnlockInfo> FeatureUnlockData::GetFeatures() const {
    std::vector<FeatureUnlockInfo> open;
    for (FeatureUnlockInfo feature : features) {
        feature.unlockLevel = GetFeatureUnlockLevel(feature.name);
        if (feature.unlockLevel >= 0) open.push_back(feature);
    }
    std::ranges::stable_sort(open, {}, &FeatureUnlockInfo::unlockLevel);
    return open;
}

void FeatureUnlockData::AddFeatureUnlock(const std::string& name, int level) {
    if (!unlockLevels.Contains(name)) unlockLevels.Set(name, level);
}

void FeatureUnlockData::AddFeatureFlag(const std::string& name, bool isOn) {
    if (!flags.Contains(name)) flags.Set(name, isOn);
}

bool FeatureUnlockData::IsFeatureFlagEnabled(std::string_view name) const {
    const bool* flag = flags.Find(name);
    return !flag || *flag;
}

}  // namespace Game
