#pragma once

#include "game/level/popups/PurchasePopup.h"
#include "game/state/PreLevelPowerUpPlayerData.h"

namespace Rivoze::Source::Match3 {

// Special pieces to take along, offered by a toggle that has none left.
class BuyPreLevelPowerupPopup : public PurchasePopup {
public:
    void SetPreLevelPowerupInfo(Game::PreLevelPowerUpType kind);
};

}  // namespace Rivoze::Source::Match3
