#include "game/level/boosters/BoosterInfo.h"

#include "game/state/GlobalManager.h"
#include "protocol/inventory.pb.h"

namespace Rivoze::Source::Match3 {

using Game::FeatureNames;
using Game::PlayerData;

const BoosterInfo& BoosterInfo::Of(BoosterType type) {
    static const BoosterInfo dart{
        "dart_booster_name",    "dart_booster_description", "emoji/1f3af", FeatureNames::Dart, 2000,
        protos::INVENTORY_DART, &PlayerData::darts};
    static const BoosterInfo waterGun{"squirt_gun_booster_name",
                                      "squirt_gun_booster_description",
                                      "emoji/1f52b",
                                      FeatureNames::SquirtGun,
                                      4000,
                                      protos::INVENTORY_WATER_GUN,
                                      &PlayerData::waterguns};
    static const BoosterInfo mallet{
        "mallet_booster_name",    "mallet_booster_description", "emoji/1f528", FeatureNames::Mallet, 4000,
        protos::INVENTORY_MALLET, &PlayerData::mallets};
    static const BoosterInfo tornado{"tornado_booster_name",
                                     "tornado_booster_description",
                                     "emoji/1f32a-fe0f",
                                     FeatureNames::Twister,
                                     2000,
                                     protos::INVENTORY_TORNADO,
                                     &PlayerData::tornados};
    switch (type) {
        case BoosterType::Dart: return dart;
        case BoosterType::WaterGun: return waterGun;
        case BoosterType::Mallet: return mallet;
        case BoosterType::Tornado: break;
    }
    return tornado;
}

}  // namespace Rivoze::Source::Match3
