#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/core/Result.h"

namespace Vuderaz::Platform {

// Makes the secrets in the player's files worthless to whoever gets hold of a copy. The key lies in a file of
// its own, away from them, and is made when it is first needed.
class SecretKeeper {
public:
    explicit SecretKeeper(std::filesystem::path keyFile) : keyFile(std::move(keyFile)) {}

    // Fails when the key can't be kept: the secret would be lost with the end of the game.
    Engine::Result<std::string> Seal(std::string_view secret) const;
    // Empty when the key is no longer the same. What was never sealed is the secret itself.
    std::string Open(const std::string& stored) const;

private:
    std::string ReadKey() const;

    std::filesystem::path keyFile;
};

}  // namespace Vuderaz::Platform
