#include "game/ui/GoodsLook.h"

#include <algorithm>

#include "game/state/RewardsManager.h"
#include "game/ui/NumberText.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Game {

using Vuderaz::Localization::Localizer;

GoodsLook GoodsLook::Of(protos::AwardType award, int amount) {
    const Rules::GoodsKind& kind = Rules::KindOf(award);
    if (kind.freeMinutes > 0)
        return {kind.picture, Localizer::Localize("free_minutes", kind.freeMinutes * std::max(1, amount)),
                true};
    const std::string number = NumberText(amount);
    if (!kind.heap.empty()) return {kind.heap, number};
    return {kind.picture, "x" + number};
}

GoodsLook GoodsLook::Of(const protos::PlayerAward& award) {
    if (award.type() != protos::AWARD_CHEST) return Of(award.type(), static_cast<int>(award.quantity()));
    return {RewardsManager::GetRewardSprite(award), Localizer::Localize(Rules::KindOf(award.type()).nameKey)};
}

}  // namespace Game
