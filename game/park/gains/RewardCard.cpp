#include "game/park/gains/RewardCard.h"

#include "game/ui/GoodsLook.h"
#include "protocol/reward.pb.h"

namespace Game {

void RewardCard::SetupReward(protos::AwardType newKind, int newAmount) {
    kind = newKind;
    amount = newAmount;
    Show(GoodsLook::Of(kind, amount));
}

void RewardCard::SetupReward(const protos::PlayerAward& award) {
    kind = award.type();
    amount = static_cast<int>(award.quantity());
    Show(GoodsLook::Of(award));
}

void RewardCard::Show(const GoodsLook& look) {
    picture->SetSprite(look.picture);
    amountText->SetText(look.amount);
    clock->SetActive(look.isTime);
}

}  // namespace Game
