#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/data/Json.h"

namespace Backend {

// What whoever runs the servers has put into their folder, and may change at any time. Nothing where there is
// no such file. One with a fault counts as missing, and the terminal tells of it once.
std::optional<Engine::Json> ReadGivenFile(const std::filesystem::path& file);
// None where it has no fault any more. Each is told once, however often somebody looks.
void TellFault(const std::filesystem::path& file, const std::string& fault);

}  // namespace Backend
