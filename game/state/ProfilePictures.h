#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Name.h"

namespace Game {

// The faces of players and bots. A player's own is a number; what comes from others names it by a path:
// "ProfilePics/pic07", or "facebook" for the picture of the social network.
struct ProfilePictures {
    static constexpr int maxProfilePictures = 15;

    // -1 is the social network's. None for other numbers below 0.
    static std::optional<std::string> GetProfileFilePath(int imageNumber);
    static int GetProfileIndexFromFilePath(std::string_view imagePath);

    // The picture that ships with the game, and the first for all that doesn't: whatever others send, only
    // our own pictures are ever looked up.
    static Engine::Name GetProfileImage(std::string_view imagePath);
};

}  // namespace Game
