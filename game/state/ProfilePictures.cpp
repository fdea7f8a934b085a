/*
 * Translates between picture numbers, the paths that name them and the pictures that ship with the
 * game. GetProfileImage relies on GetProfileIndexFromFilePath to read a path, while NameOf joins
 * an avatar and its account with a slash and AccountIn takes them apart again.
 */
#include "game/state/ProfilePictures.h"

#include <charconv>

#include "engine/core/Format.h"
#include "rules/ProfilePictures.h"

namespace Game {

namespace {

constexpr std::string_view socialNetwork = "facebook";
constexpr std::string_view prefix = "ProfilePics/pic";

}  // namespace

std::optional<std::string> ProfilePictures::GetProfileFilePath(int imageNumber) {
    if (imageNumber == linked) return std::string(socialNetwork);
    if (imageNumber < 0) return std::nullopt;
    return std::string(prefix) + Engine::Format("{0:D2}", imageNumber);
}

int ProfilePictures::GetProfileIndexFromFilePath(std::string_view imagePath) {
    if (imagePath == socialNetwork) return linked;
    if (!imagePath.starts_with(prefix)) return 0;
    int number = 0;
    const char* end = imagePath.data() + imagePath.size();
    // The whole rest must be a number: "ProfilePics/pic07" gives 7, but "ProfilePics/pic7x" gives
    // 0, as does a number too large for an int.
    const auto [stop, error] = std::from_chars(imagePath.data() + prefix.size(), end, number);
    return error == std::errc() && stop == end ? number : 0;
}

std::string ProfilePictures::NameOf(const std::string& avatar, const std::string& account) {
    return avatar == socialNetwork && !account.empty() ? avatar + '/' + account : avatar;
}

std::string_view ProfilePictures::AccountIn(std::string_view name) {
    // Without the check of the size, front() below would read from an empty view.
    if (!name.starts_with(socialNetwork) || name.size() == socialNetwork.size()) return {};
    name.remove_prefix(socialNetwork.size());
    return name.front() == '/' ? name.substr(1) : std::string_view();
}

Engine::Name ProfilePictures::GetProfileImage(std::string_view imagePath) {
    const int number = GetProfileIndexFromFilePath(imagePath);
    // A minus sign is read too, and linked is -1, so both ends need checking.
    const bool isOurs = number >= 0 && number < Rules::profilePictures;
    return Engine::Format("avatars/pic{0:D2}", isOurs ? number : 0);
}

}  // namespace Game
