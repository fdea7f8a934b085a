#include "platform/accounts/SecretKeeper.h"

#include "engine/core/Crypto.h"
#include "engine/storage/Files.h"

namespace Vuderaz::Platform {
namespace {

constexpr std::string_view mark = "sealed:";
constexpr std::size_t keySize = 32;

}  // namespace

// Empty when there is none, or less than one.
std::string SecretKeeper::ReadKey() const {
    const std::string key = Engine::ReadWholeFile(keyFile).value_or("");
    return key.size() == keySize ? key : "";
}

Engine::Result<std::string> SecretKeeper::Seal(std::string_view secret) const {
    if (secret.empty()) return std::string();
    std::string key = ReadKey();
    if (key.empty()) {
        key = Engine::SecretBytes(keySize);
        // Before anything is sealed with it, so that the key outlives whatever happens next.
        if (const Engine::Result<> written = Engine::WriteWholeFile(keyFile, key); !written)
            return written.error();
    }
    return std::string(mark) + Engine::ToBase64(Engine::Seal(secret, key));
}

std::string SecretKeeper::Open(const std::string& stored) const {
    if (!stored.starts_with(mark)) return stored;
    const std::optional<std::string> sealed =
        Engine::FromBase64(std::string_view(stored).substr(mark.size()));
    const std::string key = ReadKey();
    return sealed && !key.empty() ? Engine::Unseal(*sealed, key).value_or("") : "";
}

}  // namespace Vuderaz::Platform
