#include "game/store/GoodsRow.h"

namespace Game {

void GoodsRow::Fill(const StoreProduct& product) {
    const auto add = [&](const Gain& gain) -> RewardCard& {
        RewardCard& shown = card.Make(&Object());
        shown.SetupReward(gain.kind, gain.amount);
        return shown;
    };
    if (shows != Goods::Items) {
        for (const Gain& gain : product.currencies) {
            RewardCard& shown = add(gain);
            if (areHeaped) shown.SetPicture(product.PictureOf(gain));
        }
    }
    if (shows != Goods::Currencies) {
        for (const Gain& gain : product.items) add(gain);
    }
    if (Object().Children().empty()) (frame ? *frame : Object()).SetActive(false);
}

}  // namespace Game
