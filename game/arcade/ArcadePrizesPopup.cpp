#include "game/arcade/ArcadePrizesPopup.h"

namespace Game {

void ArcadePrizesPopup::Show(const CollisionController& table) {
    for (const ArcadePrize& prize : table.PrizesAvailable())
        prizeItem.Make(prizeItemsGrid.Get())
            .SetPrizeAmount(table.Coins().PieceOf(prize.type).icon, prize.amount);
}

}  // namespace Game
