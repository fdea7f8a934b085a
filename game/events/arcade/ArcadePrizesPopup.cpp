#include "game/events/arcade/ArcadePrizesPopup.h"

#include <algorithm>

#include "game/ui/GoodsLook.h"

namespace Game {

void ArcadePrizesPopup::Show(const CollisionController& table) {
    const int kinds = static_cast<int>(table.PrizesAvailable().size());
    constexpr int widest = 3, mostRows = 3;
    prizeItemsGrid->columns = std::min(kinds, widest);
    const int freeRows = mostRows - std::clamp((kinds + widest - 1) / widest, 1, mostRows);
    const float rowHeight = prizeItemsGrid->cell.y + prizeItemsGrid->spacing.y;
    panel->SetHeight(panel->Size().y - static_cast<float>(freeRows) * rowHeight);
    for (const ArcadePrize& prize : table.PrizesAvailable())
        prizeItem.Make(&prizeItemsGrid->Object())
            .SetPrizeAmount(table.Coins().PieceOf(prize.type).icon,
                            GoodsLook::Of(ConvertCoinIntoAward(prize.type), prize.amount).amount);
}

}  // namespace Game
