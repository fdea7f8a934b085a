#pragma once

#include "game/level/popups/PurchasePopup.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

// Boosters, offered by a button of the booster bar that has none left.
class BuyBoostersPopup : public PurchasePopup {
public:
    // Whoever offers them adds them to what the player has.
    void SetBooster(BoosterType type, std::function<void()> showBought);
};

}  // namespace Rivoze::Source::Match3
