#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace Engine {

// The numbers of "1.20.3", which compare as versions do; none for what is no version.
std::optional<std::vector<int>> ParseVersion(std::string_view text);

}  // namespace Engine
