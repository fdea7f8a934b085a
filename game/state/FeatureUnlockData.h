#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "game/state/FeatureNames.h"
#include "rules/FeatureUnlocks.h"

namespace Game {

struct PlayerData;

using Rules::FeatureUnlockInfo;

// Tells which features (see FeatureNames) are open to the player. One opens with the level after its unlock
// level, unless it is switched off. The game's own table can be overruled by the server's configuration.
class FeatureUnlockData {
public:
    FeatureUnlockData(const PlayerData& playerData, const Rules::FeatureUnlocks& unlocks)
        : playerData(playerData),
          features(unlocks.features) {}

    // At the level given, else at the player's.
    bool FeatureUnlocked(std::string_view name, std::optional<int> level = {}) const;
    // -1 for one that is unknown or switched off.
    int GetFeatureUnlockLevel(std::string_view name) const;
    // None for such a one.
    Engine::Name GetFeatureIcon(std::string_view name) const;

    // All that aren't switched off, in the order in which they open.
    std::vector<FeatureUnlockInfo> GetFeatures() const;

    // The server's word. What it said first in a run holds.
    void AddFeatureUnlock(const std::string& name, int level);
    void AddFeatureFlag(const std::string& name, bool isOn);
    bool IsFeatureFlagEnabled(std::string_view name) const;

private:
    const FeatureUnlockInfo* Find(std::string_view name) const;

    const PlayerData& playerData;
    const std::vector<FeatureUnlockInfo>& features;
    Engine::OrderedMap<std::string, int> unlockLevels;
    Engine::OrderedMap<std::string, bool> flags;
};

}  // namespace Game
