#include "game/state/PlayerData.h"

#include "rules/Rulebook.h"

namespace Game {

PlayerData::PlayerData(const Rules::Rulebook& rules)
    : tickets("tickets", rules.newPlayer.tickets),
      darts("darts", rules.newPlayer.boosters),
      waterguns("waterguns", rules.newPlayer.boosters),
      mallets("mallets", rules.newPlayer.boosters),
      tornados("tornados", rules.newPlayer.boosters),
      shieldBinSize("shieldBinSize", rules.shields.GetInitialBinSize()),
      attackBinSize("attackBinSize", rules.attack.GetInitialBinSize()),
      raidBinSize("raidBinSize", rules.raids.GetInitialBinSize()) {
    // Who played before there were stars trails has stars, but no record of them.
    if (maxStars.Get() < stars.Get()) maxStars.Set(stars.Get());
}

void PlayerData::EndStreaks() {
    lastActiveStreak.Set(streak.Get());
    streak.Set(0);
    currentWinStreak.Set(0);
}

}  // namespace Game
