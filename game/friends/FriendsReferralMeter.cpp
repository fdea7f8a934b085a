#include "game/friends/FriendsReferralMeter.h"

#include <algorithm>

#include "game/friends/FriendsReferralManager.h"

namespace Game {

void FriendsReferralMeter::WhenCreated() {
    FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    for (Stored<int>* count : {&referrals.eligible, &referrals.claimed})
        count->Subscribe(Engine::Handle<FriendsReferralMeter>(this), [this](int) { Refresh(); });
}

float FriendsReferralMeter::PlaceOf(int friends) {
    constexpr float last = 0.94f;
    const int round = FriendsReferralManager::Instance().Gifts().LastMilestone();
    return round < 1 ? 0 : last * static_cast<float>(friends % (round + 1)) / static_cast<float>(round);
}

void FriendsReferralMeter::Refresh() {
    for (FriendsReferralMeterMilestone* old : made) old->Object().Destroy();
    made.clear();
    const FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    const std::vector<Rules::Referrals::Milestone>& all = referrals.Gifts().milestones;
    for (std::size_t i = 0; i < all.size(); ++i) {
        made.push_back(&milestone.Make(&Object()));
        const float place = PlaceOf(all[i].requiredCriteria);
        Engine::UiRect::Of(made.back()->Object())->SetAnchor({place, 0.5f});
        made.back()->SetupPrize(static_cast<int>(i));
    }
    bar->SetAtOnce(PlaceOf(referrals.FriendsInRound()));
}

void FriendsReferralMeter::ShowBefore(int newcomers) {
    const FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    const int before = std::max(0, referrals.eligible.Get() - newcomers);
    if (referrals.FriendsReferralIsEnabled())
        bar->SetAtOnce(PlaceOf(before % referrals.Gifts().LastMilestone()));
}

void FriendsReferralMeter::Rise() {
    const float now = PlaceOf(FriendsReferralManager::Instance().FriendsInRound());
    const float before = bar->Get<Engine::Slider>()->Value();
    if (now >= before) return bar->FillTo(now);
    // A round is full, and the next one has begun.
    bar->FillTo(1, [this, now] {
        bar->SetAtOnce(0);
        bar->FillTo(now);
    });
}

}  // namespace Game
