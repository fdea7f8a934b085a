/*
 * Narrows the unlock data down to the features worth announcing to this player, and notes in the
 * player data which one a won level opens. CountWin goes through All, so a feature that isn't
 * announced isn't noted either.
 */
#include "game/level/FeatureNews.h"

#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

using Game::FeatureNames;
using Game::FeatureUnlockInfo;
using Game::GameInitializer;
using Game::GlobalManager;

std::vector<FeatureUnlockInfo> FeatureNews::All() {
    std::vector<FeatureUnlockInfo> features = GlobalManager::Instance().featureUnlockData.GetFeatures();
    const bool hasServers = GameInitializer::Instance().HaveMet();
    std::erase_if(features, [&](const FeatureUnlockInfo& feature) {
        return feature.icon.empty() || (FeatureNames::NeedsServers(feature.name) && !hasServers);
    });
    return features;
}

void FeatureNews::CountWin(int level) {
    for (const FeatureUnlockInfo& feature : All()) {
        // Compares for equality, so features of earlier levels aren't noted again.
        if (feature.unlockLevel == level)
            GlobalManager::Instance().playerData.featureUnlockedName.Set(feature.name);
    }
}

}  // namespace Rivoze::Source::Match3
