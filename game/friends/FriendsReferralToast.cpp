/*
 * Plays a greeting as one timed routine: the first friend's picture and name, the meter as it
 * stood before, some more faces, then the meter's rise, after which the popup closes itself. It
 * shows a copy of the newcomers taken at the start, because the shared list may change while it
 * waits. What has been shown is taken off that list after 1.5 seconds.
 */
#include "game/friends/FriendsReferralToast.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/ui/motion/Motion.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/state/ProfilePictures.h"
#include "localization/Localizer.h"

namespace Game {

namespace {

std::string PictureOf(const protos::PublicProfile& profile) {
    return ProfilePictures::NameOf(profile.avatar(), profile.facebook_id());
}

}  // namespace

Engine::Routine FriendsReferralToast::ShowProfileAnimation() {
    FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    const std::vector<protos::PublicProfile> players = referrals.newcomers.Get();
    if (players.empty()) co_return Close();
    const int count = static_cast<int>(players.size());
    friendProfileImage->Show(PictureOf(players.front()));
    std::string name = players.front().name();
    // Three newcomers give the first one's name and the localized text for 2 more.
    if (count > 1) {
        using Vuderaz::Localization::Localizer;
        name += " " + std::string(Localizer::Localize("and_x_more", count - 1));
    }
    friendNameText->SetText(name);
    totalFriendsText->SetTokens(referrals.FriendsInRound(), referrals.Gifts().LastMilestone());
    friendsReferralMeter->ShowBefore(count);
    co_await Engine::Seconds(1.5);
    // Now they have been seen. Home may have been left before, and greets them when it is back.
    referrals.newcomers.Change([count](std::vector<protos::PublicProfile>& all) {
        // Takes as many off the front as were copied, so entries behind them stay for another
        // greeting. The minimum keeps the range valid if the list has shrunk meanwhile.
        all.erase(all.begin(), all.begin() + std::min<std::ptrdiff_t>(count, std::ssize(all)));
    });

    // There is room for some more faces.
    constexpr int most = 3;
    for (int i = 1; i < std::min(count, most + 1); ++i) {
        Engine::SceneObject& face = holder.Make(additionalProfileHolders.Get()).Object();
        face.GetInChildren<PlayerPicture>()->Show(PictureOf(players[static_cast<std::size_t>(i)]));
        Engine::Motion::Appear(face);
        co_await Engine::Seconds(0.2);
    }
    co_await Engine::Seconds(0.5);
    friendsReferralMeter->Rise();
    co_await Engine::Seconds(2);
    Close();
}

}  // namespace Game
