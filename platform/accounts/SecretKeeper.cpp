/*
 * Seals text with a key that lies in a file of its own, opens it again, and derives keyed proofs
 * for names from the same key. Sealing and proving make the key when there is none; opening only
 * reads it.
 */
#include "platform/accounts/SecretKeeper.h"

#include "engine/core/Crypto.h"
#include "engine/storage/Files.h"

namespace Vuderaz::Platform {
namespace {

constexpr std::size_t keySize = 32;

}  // namespace

// Empty when there is none, or less than one.
std::string SecretKeeper::ReadKey() const {
    // A file that can't be read and one of the wrong length both count as no key, so ReadOrMakeKey
    // writes a new one over either.
    const std::string key = Engine::ReadWholeFile(keyFile).value_or("");
    return key.size() == keySize ? key : "";
}

Engine::Result<std::string> SecretKeeper::ReadOrMakeKey() const {
    std::string key = ReadKey();
    if (!key.empty()) return key;
    key = Engine::SecretBytes(keySize);
    // Before anything is done with it, so that the key outlives whatever happens next.
    if (const Engine::Result<> written = Engine::WriteWholeFile(keyFile, key); !written)
        return written.error();
    return key;
}

Engine::Result<std::string> SecretKeeper::Seal(std::string_view secret) const {
    // An empty secret needs no key and gets no mark, so Open returns it unchanged.
    if (secret.empty()) return std::string();
    const Engine::Result<std::string> key = ReadOrMakeKey();
    if (!key) return key.error();
    return std::string(mark) + Engine::ToBase64(Engine::Seal(secret, *key));
}

Engine::Result<std::string> SecretKeeper::ProofFor(std::string_view name) const {
    const Engine::Result<std::string> key = ReadOrMakeKey();
    if (!key) return key.error();
    return Engine::ToHex(Engine::KeyedSha256(name, *key));
}

std::string SecretKeeper::Open(const std::string& stored) const {
    if (!IsSealed(stored)) return stored;
    // Bad Base64, a missing key and a failed unsealing all end as an empty string.
    const std::optional<std::string> sealed =
        Engine::FromBase64(std::string_view(stored).substr(mark.size()));
    const std::string key = ReadKey();
    return sealed && !key.empty() ? Engine::Unseal(*sealed, key).value_or("") : "";
}

}  // namespace Vuderaz::Platform
