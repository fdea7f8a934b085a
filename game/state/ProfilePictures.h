#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Name.h"

namespace Game {

// The faces of players and bots. A player's own is a number; what comes from others names it by a path:
// "ProfilePics/pic07", or "facebook" for the picture of the social network. Within the game the latter also
// says whose it is: "facebook/1234".
struct ProfilePictures {
    // The social network's.
    static constexpr int linked = -1;
    // None for other numbers below 0.
    static std::optional<std::string> GetProfileFilePath(int imageNumber);
    static int GetProfileIndexFromFilePath(std::string_view imagePath);

    // Of a profile's avatar and account, as they came from outside.
    static std::string NameOf(const std::string& avatar, const std::string& account);
    // Whose picture of the social network it is. Empty for any other.
    static std::string_view AccountIn(std::string_view name);

    // The picture that ships with the game, and the first for all that doesn't: whatever others send, only
    // our own pictures are ever looked up.
    static Engine::Name GetProfileImage(std::string_view imagePath);
};

}  // namespace Game
