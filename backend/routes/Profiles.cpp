/*
 * Keeps what others see of a player: name, avatar and Facebook identifier, held in turn.player and
 * told to the game as a protos::Profile. The handlers change the player in place, and whatever
 * answers with a profile builds it through Describe, as the startup response does. A name goes
 * through Clean and an avatar through IsAvatar before Update stores them. Linking and unlinking
 * return no profile, so their effect shows in the next one that is told.
 */
#include <unicode/uchar.h>

#include <algorithm>

#include "backend/game/Feature.h"
#include "engine/core/PlainName.h"
#include "engine/core/Text.h"
#include "protocol/Timestamps.h"
#include "protocol/profile.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/ProfileRoutes.h"
#include "rules/ProfilePictures.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::ProfileRoutes;

// Counts code points, not bytes: 40 letters of four bytes each make 160 bytes of UTF-8.
constexpr std::size_t longestName = 40;

protos::Profile Describe(const GamePlayer& player) {
    protos::Profile profile;
    profile.set_player_id(player.id);
    profile.set_name(player.name);
    profile.set_code(player.code);
    profile.set_avatar(player.avatar);
    *profile.mutable_last_login() = Protocol::ToTimestamp(player.seenAt);
    profile.set_facebook_id(player.facebookId);
    return profile;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_player_data()->mutable_profile() = Describe(turn.player);
}

// Others read it, and what stands beside it. Nothing is left of a name that nobody would see.
std::string Clean(const std::string& name) {
    std::u32string letters = Engine::ToCodePoints(name);
    std::erase_if(letters, [](char32_t letter) {
        const auto code = static_cast<UChar32>(letter);
        return u_charType(code) == U_CONTROL_CHAR || u_hasBinaryProperty(code, UCHAR_BIDI_CONTROL);
    });
    // Cut after the erasing, so that dropped characters use up no room: 45 letters with 5 controls
    // among them keep the other 40. Without the min, resize would pad a shorter name with zero
    // characters.
    letters.resize(std::min(letters.size(), longestName));
    std::string clean = Engine::ToUtf8(letters);
    return Engine::CanBeSeen(clean) ? clean : "";
}

bool IsAvatar(const std::string& name) {
    if (name == "facebook") return true;
    for (int i = 0; i < Rules::profilePictures; ++i) {
        // Numbers below ten get a leading zero: 7 is looked for as "ProfilePics/pic07", 12 as
        // "ProfilePics/pic12".
        if (name == "ProfilePics/pic" + std::string(i < 10 ? "0" : "") + std::to_string(i)) return true;
    }
    return false;
}

// What is empty or makes no sense stays as it is.
protos::Profile Update(Turn& turn, const protos::ProfileRequest& wanted) {
    if (const std::string name = Clean(wanted.player_name()); !name.empty()) turn.player.name = name;
    if (IsAvatar(wanted.profile_avatar())) turn.player.avatar = wanted.profile_avatar();
    return Describe(turn.player);
}

// The game itself pays what it has promised for it.
Engine::Result<protos::PlayerAwards> LinkFacebook(Turn& turn,
                                                  const protos::ProfileFacebookLinkRequest& wanted) {
    if (wanted.facebook_id().size() > Bounds::longestName)
        return Engine::MakeError("No identifier is that long");
    turn.player.facebookId = wanted.facebook_id();
    // Other links store the identifier but leave count and time alone. UnlinkFacebook clears
    // neither of the two.
    if (wanted.incentivized()) {
        Change(turn.player.facebookLinks, 1);
        turn.player.facebookLinkedAt = turn.now;
    }
    return protos::PlayerAwards();
}

void UnlinkFacebook(Turn& turn) { turn.player.facebookId.clear(); }

void SetGeoLocation(Turn& turn, const protos::ProfileGeolocation& place) {
    turn.player.LiveIn(place.country());
}

protos::Profile Tell(Turn& turn) { return Describe(turn.player); }

}  // namespace

// How others see the player.
Feature Profiles() {
    return {.routes = {{ProfileRoutes::Get, Tell},
                       {ProfileRoutes::Update, Update},
                       {ProfileRoutes::LinkFacebook, LinkFacebook},
                       {ProfileRoutes::UnlinkFacebook, UnlinkFacebook},
                       {ProfileRoutes::SetGeoLocation, SetGeoLocation}},
            .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
