/*
 * Checks the encodings, digests, ciphers, ids and decimal factors of the engine's core, each with
 * plain calls and no shared fixture. Known inputs are compared with fixed results, and what was
 * encoded, encrypted or sealed is turned back again. Input that can't be read has to give an empty
 * optional, which is not the same as an empty text.
 */
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "engine/core/Crypto.h"
#include "engine/core/Decimal.h"
#include "engine/core/Random.h"
#include "engine/core/Uuid.h"

namespace Engine {
namespace {

using namespace std::string_literals;

TEST(CryptoTest, Base64OfAnyLengthAndNothingElse) {
    // The last case needs its length spelled out, as a plain literal would end at the leading zero
    // byte. Its bytes 00 ff fe split into the six-bit values 0, 15, 63 and 62, which are A, P, /
    // and +.
    const std::pair<std::string, const char*> cases[]{
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xff\xfe", 3), "AP/+"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    // Padding that is missing, misplaced or followed by more is refused, and so are white space
    // and the '-' of the URL alphabet.
    for (const char* wrong : {"Zg=", "Zg", "Z===", "====", "Zm9v\n", " Zm9", "Zg==Zg==", "Zm9-"}) {
        EXPECT_FALSE(FromBase64(wrong)) << wrong;
    }
}

TEST(CryptoTest, DigestsAndCipherAreThePublishedOnes) {
    EXPECT_EQ(ToHex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(ToHex(KeyedSha256("what do ya want for nothing?", "Jefe")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");

    AesKey key{std::string(32, '\0'), std::string(16, '\0')};
    for (std::size_t i = 0; i < 32; ++i) key.key[i] = static_cast<char>(i);
    // The s suffix keeps all 16 bytes, though the first is zero.
    const std::string block = "\x00\x11\x22\x33\x44\x55\x66\x77\x88\x99\xaa\xbb\xcc\xdd\xee\xff"s;
    const std::string hidden = Encrypt(block, key);
    EXPECT_EQ(ToHex(hidden).substr(0, 32), "8ea2b7ca516745bfeafc49904b496089");
    EXPECT_EQ(hidden.size(), 32u) << "a full block is followed by one of filling";
    EXPECT_EQ(Decrypt(hidden, key), block);
    EXPECT_EQ(Decrypt(Encrypt("", key), key), "");
    // Twenty bytes are no whole number of 16-byte blocks.
    EXPECT_FALSE(Decrypt(hidden.substr(0, 20), key));
}

TEST(CryptoTest, WhatWasSealedOpensWithItsKeyUnlessAnythingWasChanged) {
    const std::string key(32, 'k');
    for (const std::string& secret : {""s, "open sesame"s, std::string(5'000, 'x')}) {
        const std::string sealed = Seal(secret, key);
        // The same secret with the same key gives another text each time, so sealed texts can't be
        // compared to see whether their secrets are equal.
        EXPECT_NE(Seal(secret, key), sealed);
        EXPECT_EQ(Unseal(sealed, key), secret);
        EXPECT_FALSE(Unseal(sealed, std::string(32, 'l')));
        EXPECT_FALSE(Unseal(sealed.substr(0, sealed.size() - 1), key));
        for (std::size_t i = 0; i < sealed.size(); i += 7) {
            std::string changed = sealed;
            // Flipping the lowest bit changes the byte whatever it was.
            changed[i] ^= 1;
            EXPECT_FALSE(Unseal(changed, key)) << i;
        }
    }
}

TEST(UuidTest, UniqueEvenInGamesOfOneSeed) {
    const std::regex form("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}");
    Randoms randoms;
    std::set<std::string> seen;
    for (int i = 0; i < 100; ++i) {
        // Seeding anew each round would repeat an id that was drawn from these randoms.
        randoms.Seed(5);
        const std::string id = NewUuid();
        EXPECT_TRUE(std::regex_match(id, form)) << id;
        EXPECT_TRUE(seen.insert(id).second);
    }
}

TEST(DecimalTest, BonusesAreReckonedAsPeopleDo) {
    // The float nearest to 1.15 lies just below it, so a plain product cut to a whole number would
    // be 114.
    EXPECT_EQ(100 * Decimal(1.15f), 115);
    EXPECT_EQ(1000 * Decimal(1 + 0.15f), 1150);
    EXPECT_EQ(99 * Decimal(1.5f), 148);
    EXPECT_EQ(100 * Decimal(4.99f), 499);
    // Halves are cut towards zero: -1.5 becomes -1, as 148.5 above becomes 148.
    EXPECT_EQ(-3 * Decimal(0.5f), -1);
    // Only about seven digits of the float count, so this factor is 1; taken exactly, it would add
    // some hundreds.
    EXPECT_EQ(3'000'000'000 * Decimal(1.0000001f), 3'000'000'000);
    EXPECT_EQ(5 * Decimal(12'000'000), 60'000'000);
    EXPECT_EQ(std::numeric_limits<std::int64_t>::max() * Decimal(1e-30f), 0);
    EXPECT_THROW(Decimal{std::numeric_limits<float>::infinity()}, std::out_of_range);
}

}  // namespace
}  // namespace Engine
