/*
 * Dresses one gift on the meter from the referral manager's state: the friends it needs, whether
 * this round has reached that, and how many claims still wait. SetupPrize keeps the prize it
 * picked, so a later TapPrize shows that same one in the balloon.
 */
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
    prize = referrals.Gifts().PrizeOf(milestone, HasBuiltAll());
    prizeImage->SetSprite(GoodsLook::Of(prize.awards(0)).picture);
    number->SetText(std::to_string(needed));
    ground->SetSprite(isReached ? "ui/badge-green" : "ui/badge-blue");
    // With 3 claims waiting the gift glows and reads "+3"; with 1 it glows without a number. The
    // tick needs the count reached and nothing left to claim.
    tick->SetActive(isReached && waiting <= 0);
    glow->SetActive(waiting > 0);
    times->Object().SetActive(waiting > 1);
    times->SetText("+" + std::to_string(waiting));
}

void FriendsReferralMeterMilestone::TapPrize() { PrizeBalloon::Show(prize, prizeImage->Object()); }

}  // namespace Game
