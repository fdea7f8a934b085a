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
    static bool IsSealed(std::string_view stored) { return stored.starts_with(mark); }

    // What nobody else can say of a name, and this device says again each time it is asked.
    Engine::Result<std::string> ProofFor(std::string_view name) const;

private:
    static constexpr std::string_view mark = "sealed:";

    std::string ReadKey() const;
    Engine::Result<std::string> ReadOrMakeKey() const;

    std::filesystem::path keyFile;
};

}  // namespace Vuderaz::Platform
