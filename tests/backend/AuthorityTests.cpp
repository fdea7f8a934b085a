/*
 * Checks that an authority keeps its identity when its certificate file is lost. A copy of the
 * first certificate must still vouch for what a second authority in the same folder issues, and
 * the dates must hold at very early and very late times.
 */
#include "backend/Authority.h"

#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include "tests/support/TestFolder.h"

namespace Backend {
namespace {

using Certificate = std::unique_ptr<X509, OpenSslFree>;

Certificate CertificateIn(const TestFolder& folder) {
    const std::string text = folder.Read("authority.pem");
    // The BIO reads from the text without copying it, so the text must outlive it. With -1 the
    // length runs to the closing zero.
    const std::unique_ptr<BIO, decltype(&BIO_free)> bytes(BIO_new_mem_buf(text.data(), -1), BIO_free);
    return Certificate(PEM_read_bio_X509(bytes.get(), nullptr, nullptr, nullptr));
}

// Games elsewhere trust a copy. The certificate that lies here may have been damaged since, or an older one.
TEST(AuthorityTest, WhoTrustsACopyGoesOnAndNoClockEndsThat) {
    const TestFolder folder;
    const Authority earlier(folder.path);
    const Certificate copy = CertificateIn(folder);
    folder.Write("authority.pem", "");
    const Credentials server = Authority(folder.path).Issue("loopride.example");
    // This compares names and identifiers but not the signature, which the next line verifies with
    // the copy's key.
    EXPECT_EQ(X509_check_issued(copy.get(), server.certificate.get()), X509_V_OK);
    EXPECT_EQ(X509_verify(server.certificate.get(), X509_get0_pubkey(copy.get())), 1);

    const Certificate own = CertificateIn(folder);
    for (const X509* certificate : {own.get(), server.certificate.get()}) {
        // One second after the start of 1970, and a time in the year 9892.
        for (std::time_t clock : {std::time_t{1}, std::time_t{250'000'000'000}}) {
            EXPECT_LT(X509_cmp_time(X509_get0_notBefore(certificate), &clock), 0) << clock;
            // X509_cmp_time returns 0 on an error, so the strict comparisons also fail for a date
            // that can't be read.
            EXPECT_GT(X509_cmp_time(X509_get0_notAfter(certificate), &clock), 0) << clock;
        }
    }
}

}  // namespace
}  // namespace Backend
