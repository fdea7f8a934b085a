#include "game/level/boosters/BoosterInfo.h"

#include <array>

#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"

namespace Rivoze::Source::Match3 {

using Game::FeatureNames;
using Game::PlayerData;

const BoosterInfo& BoosterInfo::Of(BoosterType type) {
    // In the order of the types.
    static const std::array<BoosterInfo, countOf<BoosterType>> boosters{{
        {protos::AWARD_DARTS, "dart_booster_description", FeatureNames::Dart, &PlayerData::darts},
        {protos::AWARD_WATER_GUNS, "squirt_gun_booster_description", FeatureNames::SquirtGun,
         &PlayerData::waterguns},
        {protos::AWARD_MALLETS, "mallet_booster_description", FeatureNames::Mallet, &PlayerData::mallets},
        {protos::AWARD_TORNADOES, "tornado_booster_description", FeatureNames::Twister,
         &PlayerData::tornados},
    }};
    return boosters[static_cast<std::size_t>(type)];
}

}  // namespace Rivoze::Source::Match3
