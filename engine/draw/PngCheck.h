#pragma once

#include <filesystem>

namespace Engine {

// Whether a picture's file is still as it was written, in a fraction of the time that reading it takes.
bool IsWholePng(const std::filesystem::path& file);

}  // namespace Engine
