#include "game/friends/FriendsPage.h"

#include <algorithm>
#include <tuple>

#include "game/friends/Friends.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/park/Park.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/park/profile/Profile.h"
#include "game/scenes/BaseScene.h"
#include "game/server/AskUntil.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "game/state/ProfilePictures.h"
#include "game/ui/LoadingWheel.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"

namespace Game {

namespace {

using Profiles = google::protobuf::RepeatedPtrField<protos::PublicProfile>;

protos::PublicProfile OwnProfile() {
    const Profile& own = Profile::Instance();
    protos::PublicProfile profile;
    profile.set_player_id(own.id.Get());
    profile.set_name(Vuderaz::Localization::Localizer::Localize("you"));
    profile.set_avatar(ProfilePictures::GetProfileFilePath(own.picture.Get()).value_or(""));
    profile.set_facebook_id(own.facebookId);
    profile.set_match_level(GlobalManager::Instance().playerData.matchLevel.Get());
    profile.set_stars(Park::Instance().Stars());
    return profile;
}

// The best first.
std::vector<protos::PublicProfile> Ranked(const Profiles& friends) {
    std::vector<protos::PublicProfile> ranked(friends.begin(), friends.end());
    ranked.push_back(OwnProfile());
    std::ranges::sort(ranked, {}, [](const protos::PublicProfile& profile) {
        return std::tuple(-profile.stars(), -profile.match_level(), profile.name());
    });
    return ranked;
}

void Clear(Engine::SceneObject& rows) {
    for (const auto& row : rows.Children()) {
        if (row->Get<FriendsPageElement>()) row->Destroy();
    }
}

}  // namespace

std::string FriendsPage::Badge() const {
    const int waiting = Friends::Instance().All().pending_size() +
                        (FriendsReferralManager::Instance().HasUnclaimedPrize() ? 1 : 0);
    return waiting > 0 ? std::to_string(waiting) : "";
}

void FriendsPage::WhenCreated() {
    const Engine::Handle<FriendsPage> self(*this);
    Friends::Instance().changed.Subscribe(self, [this] {
        ShowCounts();
        PopulateMyFriendsList();
    });
    FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    for (Stored<int>* count : {&referrals.eligible, &referrals.claimed})
        count->Subscribe(self, [this](int) { RefreshMeter(); });
}

void FriendsPage::WhenEnabled() {
    RefreshMeter();
    ShowCounts();
    PopulateMyFriendsList();
    PopulateRequestsList();
    Start(AskUntil([] { return Friends::Instance().IsTold(); }, [this] { return Fetch(); }));
}

Engine::Task<> FriendsPage::Fetch() {
    const Engine::Handle<FriendsPage> self(this);
    const auto known = [] {
        return std::pair(Friends::Instance().IsTold(), Friends::Instance().All().SerializeAsString());
    };
    const auto before = known();
    co_await Friends::Instance().Fetch();
    if (self && known() != before) PopulateRequestsList();
}

void FriendsPage::ShowChosenTab() {
    myFriendsPanel->SetActive(myFriendsTab->IsOn());
    requestsPanel->SetActive(!myFriendsTab->IsOn());
}

// --- The lists

void FriendsPage::PopulateMyFriendsList() {
    const Profiles& friends = Friends::Instance().All().friends();
    myFriendsNoContentPlaceholder->SetActive(Friends::Instance().IsTold() && friends.empty());
    Clear(*gridRootMyFriends);
    if (friends.empty()) return;
    int position = 0;
    for (const protos::PublicProfile& profile : Ranked(friends)) {
        const bool isOwn = profile.player_id() == Profile::Instance().id.Get();
        (isOwn ? ownCell : cell).Make(gridRootMyFriends.Get()).SetupFriendListElement(position++, profile);
    }
}

void FriendsPage::PopulateRequestsList() {
    const protos::FriendsList& all = Friends::Instance().All();
    Clear(*gridRootRequests);
    const auto add = [this](const Profiles& profiles, auto setUp) {
        for (const protos::PublicProfile& profile : profiles)
            (requestCell.Make(gridRootRequests.Get()).*setUp)(profile);
    };
    add(all.pending(), &FriendsPageElement::SetupFriendRequestElement);
    add(all.invited(), &FriendsPageElement::SetupFriendRequestInvitedElement);
    // Above those whom the player may not know.
    requestsSuggestedMarker->SetActive(!all.suggested().empty());
    requestsSuggestedMarker->SetSiblingIndex(static_cast<int>(gridRootRequests->Children().size()) - 1);
    add(all.suggested(), &FriendsPageElement::SetupFriendSuggestionElement);
    requestsNoContentPlaceholder->SetActive(Friends::Instance().IsTold() && all.pending().empty() &&
                                            all.invited().empty() && all.suggested().empty());
}

void FriendsPage::ShowCounts() {
    const protos::FriendsList& all = Friends::Instance().All();
    Get<HomePage>()->SetWaiting(!Friends::Instance().IsTold());
    friendCount->SetText(std::to_string(all.friends_size()));
    pendingRequestsBadge->SetActive(!all.pending().empty());
    pendingRequestsCountText->SetText(std::to_string(all.pending_size()));
}

// --- Gifts for bringing others along

void FriendsPage::RefreshMeter() {
    const FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    friendsReferralPanel->SetActive(referrals.FriendsReferralIsEnabled());
    friendsReferralText->SetTokens(referrals.FriendsInRound(), referrals.Gifts().LastMilestone());
    friendsReferralButtonText->SetText(referrals.HasUnclaimedPrize() ? "collect" : "invite");
}

void FriendsPage::OnInviteFriendsPressed() {
    PlaySFX("sfx_ui_community_message_in");
    if (FriendsReferralManager::Instance().HasUnclaimedPrize()) {
        Start(CollectPrizes());
    } else {
        BaseScene::CurrentScene->OpenDialog("friends/InviteFriends");
    }
}

Engine::Routine FriendsPage::CollectPrizes() {
    FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    while (referrals.HasUnclaimedPrize()) {
        const auto claiming = referrals.ClaimPrize();
        LoadingWheel::ShowDuring(claiming);
        const Engine::Result<protos::PlayerAwards> prize = co_await claiming;
        RefreshMeter();
        if (!prize || prize->awards().empty()) co_return;
        const Engine::Handle<Popup> shown(RewardsPopup::ShowPrize(prize->awards(0)));
        co_await Popup::UntilClosed(shown);
    }
}

}  // namespace Game
