#include "game/state/PlayerData.h"

namespace Game {

PlayerData::PlayerData(const BinPieces& initialBinSizes)
    : shieldBinSize("shieldBinSize", initialBinSizes.shields),
      attackBinSize("attackBinSize", initialBinSizes.attack),
      raidBinSize("raidBinSize", initialBinSizes.raid) {
    // Who played before there were stars trails has stars, but no record of them.
    if (maxStars.Get() < stars.Get()) maxStars.Set(stars.Get());
}

}  // namespace Game
