#include "game/friends/FriendsReferralMeterMilestone.h"

#include "game/events/PrizeBalloon.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/state/AllBuilt.h"
#include "game/ui/GoodsLook.h"

namespace Game {

void FriendsReferralMeterMilestone::SetupPrize(int milestone) {
    const FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    const int needed = referrals.Gifts().milestones.at(milestone).requiredCriteria;
    const int waiting =
        referrals.Gifts().TimesUnclaimed(milestone, referrals.eligible.Get(), referrals.claimed.Get());
    const bool isReached = referrals.FriendsInRound() >= needed;
    const protos::PlayerAwards prizes = referrals.Gifts().PrizeOf(milestone, HasBuiltAll());
    if (!prizes.awards().empty()) prize = prizes.awards(0);
    prizeImage->SetSprite(GoodsLook::Of(prize).picture);
    number->SetText(std::to_string(needed));
    ground->SetSprite(isReached ? "ui/badge-green" : "ui/badge-blue");
    tick->SetActive(isReached && waiting <= 0);
    glow->SetActive(waiting > 0);
    times->Object().SetActive(waiting > 1);
    times->SetText("+" + std::to_string(waiting));
}

void FriendsReferralMeterMilestone::TapPrize() {
    protos::ChestData contents = prize.chest_data();
    if (!prize.has_chest_data()) *contents.add_content() = prize;
    PrizeBalloon::Show(contents, prizeImage->Object());
}

}  // namespace Game
