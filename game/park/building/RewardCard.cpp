#include "game/park/building/RewardCard.h"

#include "engine/core/Format.h"
#include "engine/text/TextStyles.h"
#include "game/state/RewardsManager.h"
#include "protocol/reward.pb.h"

namespace Game {

void RewardCard::SetupReward(protos::AwardType newKind, int newAmount) {
    kind = newKind;
    amount = newAmount;
    const bool isCoins = kind == protos::AWARD_COINS, isTickets = kind == protos::AWARD_TICKETS;
    // Many of them come in heaps.
    picture->SetSprite(isCoins     ? Engine::Name("ui/coin-stack")
                       : isTickets ? Engine::Name("ui/ticket-stack")
                                   : RewardsManager::GetRewardSprite(kind));
    amountText->SetText(Engine::FormatFor(Engine::TextStyles::Current().language,
                                          isCoins || isTickets ? "{0:N0}" : "x{0:N0}", amount));
}

}  // namespace Game
