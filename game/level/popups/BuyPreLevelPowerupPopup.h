#pragma once

#include "game/level/popups/PurchasePopup.h"

namespace Rivoze::Source::Match3 {

class PreLevelPowerup;

// Special pieces to take along, offered by a toggle that has none left.
class BuyPreLevelPowerupPopup : public PurchasePopup {
public:
    void SetPreLevelPowerupInfo(PreLevelPowerup& toggle);
};

}  // namespace Rivoze::Source::Match3
