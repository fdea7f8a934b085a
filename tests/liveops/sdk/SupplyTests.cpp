/*
 * Saves what is left of an offer and reads it back, also from files written directly, to tell a
 * record that counts from one that doesn't.
 */
#include <gtest/gtest.h>

#include "engine/core/Crypto.h"
#include "engine/storage/Files.h"
#include "liveops/sdk/offers/OffersDataSynchronizer.h"

namespace VUV::Liveops::Offers {
namespace {

TEST(SupplyTest, WhatIsLeftIsKnownInTheNextRunUnlessTheRecordMakesNoSense) {
    const Engine::Files files;
    const OffersDataSynchronizer supplies(LiveopsLogger{Vuderaz::Logging::NullLogger()});
    supplies.Save({.id = "sale", .supply = 2, .initialSupply = 5});
    EXPECT_EQ(supplies.LoadSupply("sale"), 2);
    EXPECT_EQ(supplies.LoadSupply("other"), std::nullopt);
    OffersDataSynchronizer::ForgetAll();
    EXPECT_EQ(supplies.LoadSupply("sale"), std::nullopt) << "another player hasn't bought any";

    // An id is no path.
    for (const char* id : {"", "../../player", "a/b"}) {
        supplies.Save({.id = id, .supply = 2});
        EXPECT_EQ(supplies.LoadSupply(id), std::nullopt) << id;
    }
    for (const char* record : {"?", "", "{}", R"({"supply":"-1"})", R"({"supply":"2 or 3"})"}) {
        // A lone ? is written as it is and isn't Base64. The others are encoded properly, so it is
        // their content that is refused, even "2 or 3", which begins with a number.
        ASSERT_TRUE(
            files.Write("offers/product_data/sale.txt", *record == '?' ? record : Engine::ToBase64(record)));
        EXPECT_EQ(supplies.LoadSupply("sale"), std::nullopt) << record;
    }
}

}  // namespace
}  // namespace VUV::Liveops::Offers
