#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Bytes stand in strings here, as they do in files and answers.

std::string ToBase64(std::string_view bytes);
// None for what is no Base64.
std::optional<std::string> FromBase64(std::string_view text);

// The digests' bytes; `ToHex` makes them readable.
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
// Two small letters a byte.
std::string ToHex(std::string_view bytes);

// A digest that only who has the key can make.
std::string KeyedSha256(std::string_view bytes, std::string_view key);

// AES with a key of 32 bytes, in chained blocks that begin with 16 bytes of chance, the last one filled up.
struct AesKey {
    std::string key, start;
};
std::string Encrypt(std::string_view bytes, const AesKey& key);
// None when the key is wrong or the bytes are damaged. Not everything that was changed is noticed.
std::optional<std::string> Decrypt(std::string_view bytes, const AesKey& key);

// Makes bytes unreadable without the key of 32 bytes, and sees to it that any change is noticed. The same
// bytes look different each time.
std::string Seal(std::string_view bytes, std::string_view key);
// None when the key is another one, or somebody changed what was sealed.
std::optional<std::string> Unseal(std::string_view sealed, std::string_view key);

// The digest of the public key in a certificate; none for what is no certificate.
std::optional<std::string> PublicKeyDigest(const std::string& certificate);

// So many bytes that nobody can guess.
std::string SecretBytes(std::size_t count);

}  // namespace Engine
