#include "game/state/PlayerBin.h"

#include <algorithm>
#include <stdexcept>

#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"

namespace Game {

PlayerBin PlayerBin::Of(std::string_view feature, PlayerData& player) {
    if (feature == FeatureNames::Shield)
        return {player.shieldsBinLevel, player.shieldsBinLevelDelta, player.shieldBinSize};
    if (feature == FeatureNames::Attack)
        return {player.attackBinLevel, player.attackBinLevelDelta, player.attackBinSize};
    if (feature == FeatureNames::Raid)
        return {player.raidBinLevel, player.raidBinLevelDelta, player.raidBinSize};
    if (feature == FeatureNames::Arcade)
        return {player.arcadeBinLevel, player.arcadeBinLevelDelta, player.arcadeBinSize};
    throw std::invalid_argument("No bin fills for '" + std::string(feature) + "'");
}

void PlayerBin::FitShieldBin() {
    GlobalManager& game = GlobalManager::Instance();
    PlayerData& player = game.playerData;
    const int usual = game.rules.shields.GetBinSize(player.matchLevel.Get(), player.shields.Get());
    player.shieldBinSize.Set(std::min(player.shieldBinSize.Get(), usual));
}

float PlayerBin::ShareOf(int pieces) const {
    if (size.Get() < 1) return 0;
    return std::clamp(static_cast<float>(pieces) / static_cast<float>(size.Get()), 0.0f, 1.0f);
}

int PlayerBin::PercentOf(int pieces) const {
    return size.Get() < 1 ? 0 : std::clamp(pieces, 0, size.Get()) * 100 / size.Get();
}

void PlayerBin::FillUpTo(std::int64_t pieces, std::int64_t newSize, bool hasAward) {
    if (hasAward) return waiting.Set(std::max(waiting.Get(), size.Get() - level.Get()));
    if (newSize > 0) size.Set(static_cast<int>(newSize));
    level.Set(std::min(level.Get(), static_cast<int>(pieces)));
    waiting.Set(static_cast<int>(pieces) - level.Get());
}

void PlayerBin::TakeIn() {
    level.Add(waiting.Get());
    waiting.Set(0);
}

Rules::BinAwardInfo PlayerBin::Empty(int nextSize) {
    const auto fills = Rules::BinAwardInfo::CalculateAwards(level.Get(), waiting.Get(), size.Get());
    level.Set(fills.binLevel);
    waiting.Set(0);
    if (fills.multiplier > 0) size.Set(nextSize);
    return fills;
}

}  // namespace Game
