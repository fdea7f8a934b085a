#pragma once

namespace Rules {

// The level that a new player is about to play belongs to the introduction: home leads straight into it, so
// that nobody has to choose, to pay for what they lack, or to find the way out.
constexpr bool IsIntroduction(int matchLevel) { return matchLevel <= 5; }

}  // namespace Rules
