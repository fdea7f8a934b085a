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
        {"dart_booster_name", "dart_booster_description", "things/dart", FeatureNames::Dart,
         protos::AWARD_DARTS, &PlayerData::darts},
        {"squirt_gun_booster_name", "squirt_gun_booster_description", "things/water-gun",
         FeatureNames::SquirtGun, protos::AWARD_WATER_GUNS, &PlayerData::waterguns},
        {"mallet_booster_name", "mallet_booster_description", "things/mallet", FeatureNames::Mallet,
         protos::AWARD_MALLETS, &PlayerData::mallets},
        {"tornado_booster_name", "tornado_booster_description", "things/tornado", FeatureNames::Twister,
         protos::AWARD_TORNADOES, &PlayerData::tornados},
    }};
    return boosters[static_cast<std::size_t>(type)];
}

}  // namespace Rivoze::Source::Match3
