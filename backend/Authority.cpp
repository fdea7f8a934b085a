#include "backend/Authority.h"

#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <stdexcept>

#include "engine/storage/Files.h"

namespace Backend {
namespace {

namespace fs = std::filesystem;

// Players may turn the clock, and some devices never knew the time: whatever it says lies between these.
constexpr const char *firstSecond = "19700101000000Z", *lastSecond = "99991231235959Z";

using Buffer = std::unique_ptr<BIO, decltype(&BIO_free)>;

Buffer BufferOf(std::string_view text) {
    return {BIO_new_mem_buf(text.data(), static_cast<int>(text.size())), BIO_free};
}

std::string TextOf(const Buffer& memory) {
    char* text = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &text);
    return {text, static_cast<std::size_t>(size)};
}

using Key = std::unique_ptr<EVP_PKEY, OpenSslFree>;
using Certificate = std::unique_ptr<X509, OpenSslFree>;

Key NewKey() { return Key(EVP_EC_gen("P-256")); }

bool IsAt(const ASN1_TIME* time, const char* second) {
    const std::unique_ptr<ASN1_TIME, decltype(&ASN1_TIME_free)> wanted(ASN1_TIME_new(), ASN1_TIME_free);
    ASN1_TIME_set_string_X509(wanted.get(), second);
    return ASN1_TIME_compare(time, wanted.get()) == 0;
}

bool HoldsForever(const Certificate& certificate) {
    return IsAt(X509_get0_notBefore(certificate.get()), firstSecond) &&
           IsAt(X509_get0_notAfter(certificate.get()), lastSecond);
}

struct Extension {
    int kind;
    std::string value;
};

// Without an issuer the key vouches for itself.
Certificate NewCertificate(const char* title, const Key& key, std::initializer_list<Extension> extensions,
                           const Credentials* issuer = nullptr) {
    Certificate made(X509_new());
    X509* x509 = made.get();
    X509_set_version(x509, X509_VERSION_3);
    std::uint64_t serial = 0;
    RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof(serial));
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(x509), serial >> 1);
    ASN1_TIME_set_string_X509(X509_getm_notBefore(x509), firstSecond);
    ASN1_TIME_set_string_X509(X509_getm_notAfter(x509), lastSecond);
    X509_set_pubkey(x509, key.get());
    X509_NAME_add_entry_by_txt(X509_get_subject_name(x509), "CN", MBSTRING_UTF8,
                               reinterpret_cast<const unsigned char*>(title), -1, -1, 0);
    X509_set_issuer_name(x509, X509_get_subject_name(issuer ? issuer->certificate.get() : x509));
    for (const Extension& wanted : extensions) {
        X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, wanted.kind, wanted.value.c_str());
        X509_add_ext(x509, extension, -1);
        X509_EXTENSION_free(extension);
    }
    if (!X509_sign(x509, issuer ? issuer->key.get() : key.get(), EVP_sha256()))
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
    Load();
    if (!own.key) MakeKey();
    const bool isOwn = own.certificate && X509_check_private_key(own.certificate.get(), own.key.get()) == 1;
    if (!isOwn || !HoldsForever(own.certificate)) Certify();
}

// What is missing or damaged stays empty.
void Authority::Load() {
    const std::string certificate = Engine::ReadWholeFile(certificateFile).value_or("");
    const std::string key = Engine::ReadWholeFile(keyFile).value_or("");
    own.certificate.reset(PEM_read_bio_X509(BufferOf(certificate).get(), nullptr, nullptr, nullptr));
    own.key.reset(PEM_read_bio_PrivateKey(BufferOf(key).get(), nullptr, nullptr, nullptr));
}

void Authority::MakeKey() {
    own.key = NewKey();
    const Buffer key(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_PrivateKey(key.get(), own.key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    Write(keyFile, TextOf(key));
}

void Authority::Certify() {
    own.certificate = NewCertificate(
        "Loopride on this machine", own.key,
        {{NID_basic_constraints, "critical,CA:TRUE,pathlen:0"}, {NID_key_usage, "critical,keyCertSign"}});
    const Buffer certificate(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_X509(certificate.get(), own.certificate.get());
    Write(certificateFile, TextOf(certificate));
}

Credentials Authority::Issue(const std::string& domain) const {
    Credentials issued{.key = NewKey()};
    issued.certificate = NewCertificate("A server on this machine", issued.key,
                                        {{NID_basic_constraints, "critical,CA:FALSE"},
                                         {NID_ext_key_usage, "serverAuth"},
                                         {NID_subject_alt_name, "DNS:*." + domain}},
                                        &own);
    return issued;
}

}  // namespace Backend
