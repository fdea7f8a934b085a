#include "game/events/arcade/ArcadePrizesPopup.h"

#include <algorithm>

namespace Game {

void ArcadePrizesPopup::Show(const CollisionController& table) {
    const int kinds = static_cast<int>(table.PrizesAvailable().size());
    prizeItemsGrid->columns = std::min(kinds, 3);
    for (const ArcadePrize& prize : table.PrizesAvailable())
        prizeItem.Make(&prizeItemsGrid->Object())
            .SetPrizeAmount(table.Coins().PieceOf(prize.type).icon, prize.amount);
}

}  // namespace Game
