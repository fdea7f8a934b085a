#include "game/level/boosters/BoosterInfo.h"

#include <array>

#include "game/state/GlobalManager.h"
#include "protocol/inventory.pb.h"

namespace Rivoze::Source::Match3 {

using Game::FeatureNames;
using Game::PlayerData;

const BoosterInfo& BoosterInfo::Of(BoosterType type) {
    // In the order of the types.
    static const std::array<BoosterInfo, countOf<BoosterType>> boosters{{
        {"dart_booster_name", "dart_booster_description", "emoji/1f3af", FeatureNames::Dart, 2000,
         protos::INVENTORY_DART, &PlayerData::darts},
        {"squirt_gun_booster_name", "squirt_gun_booster_description", "emoji/1f52b", FeatureNames::SquirtGun,
         4000, protos::INVENTORY_WATER_GUN, &PlayerData::waterguns},
        {"mallet_booster_name", "mallet_booster_description", "emoji/1f528", FeatureNames::Mallet, 4000,
         protos::INVENTORY_MALLET, &PlayerData::mallets},
        {"tornado_booster_name", "tornado_booster_description", "emoji/1f32a-fe0f", FeatureNames::Twister,
         2000, protos::INVENTORY_TORNADO, &PlayerData::tornados},
    }};
    return boosters[static_cast<std::size_t>(type)];
}

}  // namespace Rivoze::Source::Match3
