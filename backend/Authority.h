#pragma once

#include <openssl/ssl.h>

#include <filesystem>
#include <memory>
#include <string>

namespace Backend {

struct OpenSslFree {
    void operator()(X509* certificate) const { X509_free(certificate); }
    void operator()(EVP_PKEY* key) const { EVP_PKEY_free(key); }
};

// A certificate, and the key that goes with it.
struct Credentials {
    std::unique_ptr<X509, OpenSslFree> certificate;
    std::unique_ptr<EVP_PKEY, OpenSslFree> key;
};

// Vouches for the servers on this machine, so that the game can talk to them as safely as to any other. It is
// made when it is first needed; its files are the player's alone. Who trusts a copy of its certificate goes
// by the key in there, which stays the same.
class Authority {
public:
    explicit Authority(const std::filesystem::path& folder);

    // For whoever is to believe in it.
    const std::filesystem::path& Certificate() const { return certificateFile; }

    // For a server that answers in all names below a domain.
    Credentials Issue(const std::string& domain) const;

private:
    void Load();
    void MakeKey();
    void Certify();

    std::filesystem::path certificateFile, keyFile;
    Credentials own;
};

}  // namespace Backend
