/*
 * Wraps OpenSSL's digests, Base64, AES and random bytes in functions that take and return strings
 * as byte buffers. Encrypt and Decrypt run the same steps in RunCipher, while Seal and Unseal
 * share NewSeal and one layout: start, hidden bytes, tag. Text or bytes that can't be read come
 * back as none, but an AES key of the wrong length throws. Nothing is kept between calls.
 */
#include "engine/core/Crypto.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/pem.h>
#include <openssl/rand.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace Engine {
namespace {

const unsigned char* Bytes(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}
unsigned char* Bytes(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

// The buffer has room for the longest digest and is then cut to what was written: 20 bytes for
// SHA-1, 32 for SHA-256.
std::string Digest(std::string_view bytes, const EVP_MD* kind) {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned int size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), &size, kind, nullptr)) {
        throw std::runtime_error("No digest could be made");
    }
    digest.resize(size);
    return digest;
}

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

Cipher NewCipher() { return {EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free}; }

// What is sealed begins with 12 bytes of chance, and ends with 16 that tell whether it is still the same.
constexpr std::size_t sealStart = 12, sealEnd = 16;

// OpenSSL gets only a pointer to the key, so its length must be checked here. Of the start it
// reads 12 bytes, the usual length for GCM, which is why both callers can pass a longer string
// that begins with it.
Cipher NewSeal(std::string_view key, std::string_view start, bool encrypt) {
    if (key.size() != 32) throw std::invalid_argument("A key to seal with has 32 bytes");
    Cipher cipher = NewCipher();
    EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(start), encrypt);
    return cipher;
}

// Both ways are the same steps. None when the last block doesn't end as it should.
std::optional<std::string> RunCipher(std::string_view bytes, const AesKey& key, bool encrypt) {
    const EVP_CIPHER* kind = EVP_aes_256_cbc();
    if (static_cast<int>(key.key.size()) != EVP_CIPHER_key_length(kind) ||
        static_cast<int>(key.start.size()) != EVP_CIPHER_iv_length(kind)) {
        throw std::invalid_argument("A key has 32 bytes and a start of 16");
    }
    const Cipher cipher = NewCipher();
    // Filling up adds 1 to 16 bytes, so the result can outgrow the input: 5 bytes become 16, and
    // 16 become 32.
    std::string result(bytes.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    int written = 0, last = 0;
    EVP_CipherInit_ex(cipher.get(), kind, nullptr, Bytes(key.key), Bytes(key.start), encrypt);
    EVP_CipherUpdate(cipher.get(), Bytes(result), &written, Bytes(bytes), static_cast<int>(bytes.size()));
    // The last block goes behind what is already written. When decrypting, this is where its
    // filling is checked, and empty input fails here too.
    if (!EVP_CipherFinal_ex(cipher.get(), Bytes(result) + written, &last)) return std::nullopt;
    result.resize(static_cast<std::size_t>(written + last));
    return result;
}

}  // namespace

std::string ToBase64(std::string_view bytes) {
    // It ends its text with a zero.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    // Four letters for each three bytes begun, and one place for the zero: 4 bytes need (4 + 2) /
    // 3 * 4 + 1 = 9. The returned length leaves the zero out.
    text.resize(
        static_cast<std::size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    // Where the letters end and the filling begins. Without filling the search finds nothing, and
    // the minimum makes that the text's size.
    const std::size_t meant = std::min(text.find_first_not_of(letters), text.size());
    const std::size_t filling = text.size() - meant;
    if (text.size() % 4 != 0 || filling > 2 || text.find_first_not_of('=', meant) != text.npos) {
        return std::nullopt;
    }
    std::string bytes(text.size() / 4 * 3, '\0');
    EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size()));
    // The decoder writes three bytes for every four letters and counts filling as zero bits, so
    // those bytes must go. "TQ==" has a filling of 2 and keeps 3 - 2 = 1 byte.
    bytes.resize(bytes.size() - filling);
    return bytes;
}

std::string Sha1(std::string_view bytes) { return Digest(bytes, EVP_sha1()); }
std::string Sha256(std::string_view bytes) { return Digest(bytes, EVP_sha256()); }

std::string KeyedSha256(std::string_view bytes, std::string_view key) {
    std::string digest(32, '\0');
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Bytes(bytes), bytes.size(), Bytes(digest),
         nullptr);
    return digest;
}

std::string ToHex(std::string_view bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    // Unsigned, or bytes from 128 up could give a negative index. 0xAF gives digits 10 and 15,
    // "af".
    for (const unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

// The filling is only checked on the way back, so a none for a bad last block concerns Decrypt,
// not this.
std::string Encrypt(std::string_view bytes, const AesKey& key) { return *RunCipher(bytes, key, true); }
std::optional<std::string> Decrypt(std::string_view bytes, const AesKey& key) {
    return RunCipher(bytes, key, false);
}

std::string Seal(std::string_view bytes, std::string_view key) {
    std::string sealed = SecretBytes(sealStart);
    const Cipher cipher = NewSeal(key, sealed, true);
    // The start has been read by now, so the string may move as it grows. Five bytes make 12 + 5 +
    // 16 = 33.
    sealed.resize(sealStart + bytes.size() + sealEnd);
    int size = 0;
    EVP_CipherUpdate(cipher.get(), Bytes(sealed) + sealStart, &size, Bytes(bytes),
                     static_cast<int>(bytes.size()));
    unsigned char* const end = Bytes(sealed) + sealStart + bytes.size();
    // GCM has no last block to fill up, so this writes nothing at the end; it completes the tag,
    // which can only be fetched afterwards.
    EVP_CipherFinal_ex(cipher.get(), end, &size);
    EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, sealEnd, end);
    return sealed;
}

std::optional<std::string> Unseal(std::string_view sealed, std::string_view key) {
    // Exactly 28 bytes are a sealed empty string; fewer can't hold both start and tag.
    if (sealed.size() < sealStart + sealEnd) return std::nullopt;
    const Cipher cipher = NewSeal(key, sealed, false);
    std::string bytes(sealed.size() - sealStart - sealEnd, '\0');
    std::string end(sealed.substr(sealStart + bytes.size()));
    int size = 0;
    EVP_CipherUpdate(cipher.get(), Bytes(bytes), &size, Bytes(sealed) + sealStart,
                     static_cast<int>(bytes.size()));
    // The tag to compare with must be set before the final step, which does the comparing. Until
    // that succeeds, the decrypted bytes are unproven and must not be handed out.
    EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, sealEnd, Bytes(end));
    if (EVP_CipherFinal_ex(cipher.get(), Bytes(end), &size) <= 0) return std::nullopt;
    return bytes;
}

std::optional<std::string> PublicKeyDigest(const std::string& certificate) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> text(
        BIO_new_mem_buf(certificate.data(), static_cast<int>(certificate.size())), BIO_free);
    const std::unique_ptr<X509, decltype(&X509_free)> read(
        PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr), X509_free);
    if (!read) return std::nullopt;
    // Given a null pointer, OpenSSL allocates the encoded key itself, and it must be freed with
    // OPENSSL_free once copied. Only the key is digested, so a renewed certificate with the same
    // key gives the same result.
    unsigned char* bytes = nullptr;
    const int size = i2d_X509_PUBKEY(X509_get_X509_PUBKEY(read.get()), &bytes);
    if (size <= 0) return std::nullopt;
    const std::string key(reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(size));
    OPENSSL_free(bytes);
    return Sha256(key);
}

std::string SecretBytes(std::size_t count) {
    std::string bytes(count, '\0');
    // Throws rather than return the zeros that the string was filled with.
    if (RAND_bytes(Bytes(bytes), static_cast<int>(count)) != 1) {
        throw std::runtime_error("The machine has no secrets to give");
    }
    return bytes;
}

}  // namespace Engine
