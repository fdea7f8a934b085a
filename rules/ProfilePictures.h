#pragma once

namespace Rules {

// Players choose from so many faces: "ProfilePics/pic00" is the first.
inline constexpr int profilePictures = 15;

}  // namespace Rules
