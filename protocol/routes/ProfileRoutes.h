/*
 * Names the profile routes. Update is answered with a Profile, as Get is, while UnlinkFacebook and
 * SetGeoLocation are answered with Empty.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class PlayerAwards;
class Profile;
class ProfileFacebookLinkRequest;
class ProfileGeolocation;
class ProfileRequest;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct ProfileRoutes {
    static constexpr Route<Empty, protos::Profile> Get{"profile.get"};
    static constexpr Route<protos::ProfileRequest, protos::Profile> Update{"profile.update"};
    // Answered with PlayerAwards, not a Profile, so the profile has to be read through Get.
    static constexpr Route<protos::ProfileFacebookLinkRequest, protos::PlayerAwards> LinkFacebook{
        "profile.linkFacebook"};
    static constexpr Route<Empty, Empty> UnlinkFacebook{"profile.unlinkFacebook"};
    static constexpr Route<protos::ProfileGeolocation, Empty> SetGeoLocation{"profile.setGeoLocation"};
};

}  // namespace Rivoze::Server::Routes
