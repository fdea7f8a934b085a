#pragma once

#include <cstdlib>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/Picture.h"
#include "platform/accounts/providers/LoginProvider.h"

namespace Vuderaz::Platform::Account {

// Stands for the sign-in of a social network, which computers don't have: whoever plays on this machine is
// signed in with their name here. Developers may say what comes of it instead.
struct LocalSignIn {
    // None when the sign-in is to fail.
    std::optional<std::string> user = NameHere();
    std::string failure;
    // What the player is called there; the same when empty. And whom they know, by their ids.
    std::string name = {};
    std::vector<std::string> friends = {};
    // Whether people have pictures there. Computers know none of anybody.
    bool hasPictures = false;

    Engine::Task<LoginProvider::Answer> operator()() const {
        if (!user) co_return Engine::MakeError(failure);
        co_return PlayerInfoFromProvider{*user, std::string(token)};
    }

    // Each name has a picture of its own, which is always the same.
    Engine::Task<Result<Engine::Picture>> FindPicture(std::string owner) const;

    // It proves nothing: `LoginController::proofHere` goes out in its place.
    static constexpr std::string_view token = "MOCK_CREDS";
    static std::string NameHere() {
        const char* name = std::getenv("USER");
        return name && *name ? name : "player";
    }
};

}  // namespace Vuderaz::Platform::Account
