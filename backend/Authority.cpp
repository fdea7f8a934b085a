#include "backend/Authority.h"

#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <stdexcept>

#include "engine/storage/Files.h"

namespace Backend {
namespace {

namespace fs = std::filesystem;

constexpr long day = 24L * 60 * 60;

using Buffer = std::unique_ptr<BIO, decltype(&BIO_free)>;

Buffer BufferOf(std::string_view text) {
    return {BIO_new_mem_buf(text.data(), static_cast<int>(text.size())), BIO_free};
}

std::string TextOf(const Buffer& memory) {
    char* text = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &text);
    return {text, static_cast<std::size_t>(size)};
}

struct Extension {
    int kind;
    std::string value;
};

// Without an issuer it vouches for itself.
Credentials NewCredentials(const char* title, long days, std::initializer_list<Extension> extensions,
                           const Credentials* issuer) {
    Credentials made;
    made.key.reset(EVP_EC_gen("P-256"));
    made.certificate.reset(X509_new());
    X509* x509 = made.certificate.get();
    X509_set_version(x509, X509_VERSION_3);
    std::uint64_t serial = 0;
    RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof(serial));
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(x509), serial >> 1);
    // The player may turn the clock.
    X509_gmtime_adj(X509_getm_notBefore(x509), -day);
    X509_gmtime_adj(X509_getm_notAfter(x509), days * day);
    X509_set_pubkey(x509, made.key.get());
    X509_NAME_add_entry_by_txt(X509_get_subject_name(x509), "CN", MBSTRING_UTF8,
                               reinterpret_cast<const unsigned char*>(title), -1, -1, 0);
    const Credentials& signer = issuer ? *issuer : made;
    X509_set_issuer_name(x509, X509_get_subject_name(signer.certificate.get()));
    for (const Extension& wanted : extensions) {
        X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, wanted.kind, wanted.value.c_str());
        X509_add_ext(x509, extension, -1);
        X509_EXTENSION_free(extension);
    }
    if (!X509_sign(x509, signer.key.get(), EVP_sha256()))
        throw std::runtime_error("No certificate could be made");
    return made;
}

void Write(const fs::path& path, const std::string& text) {
    if (const Engine::Result<> written = Engine::WriteWholeFile(path, text); !written)
        throw std::runtime_error(path.string() + " can't be written: " + Engine::Describe(written.error()));
}

}  // namespace

Authority::Authority(const fs::path& folder)
    : certificateFile(folder / "authority.pem"),
      keyFile(folder / "authority.key") {
    if (!Load()) Make();
}

// False unless both files are whole, belong together and are good for a while. One that was made while the
// clock ran ahead isn't good yet.
bool Authority::Load() {
    const std::string certificate = Engine::ReadWholeFile(certificateFile).value_or("");
    const std::string key = Engine::ReadWholeFile(keyFile).value_or("");
    own.certificate.reset(PEM_read_bio_X509(BufferOf(certificate).get(), nullptr, nullptr, nullptr));
    own.key.reset(PEM_read_bio_PrivateKey(BufferOf(key).get(), nullptr, nullptr, nullptr));
    if (!own.certificate || !own.key) return false;
    std::time_t now = std::time(nullptr), soon = now + 30 * day;
    return X509_check_private_key(own.certificate.get(), own.key.get()) == 1 &&
           X509_cmp_time(X509_get0_notBefore(own.certificate.get()), &now) < 0 &&
           X509_cmp_time(X509_get0_notAfter(own.certificate.get()), &soon) > 0;
}

void Authority::Make() {
    own = NewCredentials(
        "Loopride on this machine", 3650,
        {{NID_basic_constraints, "critical,CA:TRUE,pathlen:0"}, {NID_key_usage, "critical,keyCertSign"}},
        nullptr);
    const Buffer key(BIO_new(BIO_s_mem()), BIO_free), certificate(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_PrivateKey(key.get(), own.key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_bio_X509(certificate.get(), own.certificate.get());
    Write(keyFile, TextOf(key));
    Write(certificateFile, TextOf(certificate));
}

Credentials Authority::Issue(const std::string& domain) const {
    return NewCredentials("A server on this machine", 30,
                          {{NID_basic_constraints, "critical,CA:FALSE"},
                           {NID_ext_key_usage, "serverAuth"},
                           {NID_subject_alt_name, "DNS:*." + domain}},
                          &own);
}

}  // namespace Backend
