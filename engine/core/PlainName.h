#pragma once

#include <string>
#include <string_view>

namespace Engine {

// A name that somebody else gave themselves, as it may stand among our own texts: one short line that means
// nothing but its letters. Whatever comes from other players goes through here before it is shown.
std::string PlainName(std::string_view name);
// Whether anybody would see it. Some signs are as blank as a space.
bool CanBeSeen(std::string_view name);

}  // namespace Engine
