#pragma once

#include <functional>

#include "engine/data/Members.h"
#include "platform/core/Results.h"

namespace Vuderaz::Platform {

struct FriendshipStarted {
    // They weren't friends before.
    bool isFirstTime = false;

    static auto Fields() {
        return Engine::Members<Engine::As("firstTime", &FriendshipStarted::isFirstTime)>();
    }
};

struct FriendsOptions {
    // How it went when the player came by a friend's link.
    std::function<void(const Result<FriendshipStarted>&)> onInviteClaimed;
};

}  // namespace Vuderaz::Platform
