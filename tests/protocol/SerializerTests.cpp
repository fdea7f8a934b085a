/*
 * Encodes a one-member record to JSON and reads it back. A member the record doesn't know makes
 * the default serializer fail but not the lenient one, and broken JSON fails even there.
 */
#include <gtest/gtest.h>

#include "protocol/JsonSerializer.h"

using namespace Brannock;

namespace {

struct Purse {
    int coins = 0;
    static auto Fields() { return Engine::Members<&Purse::coins>(); }
};

}  // namespace

TEST(Serializers, AreStrictAboutRecordsUnlessToldOtherwise) {
    const JsonSerializer strict, lenient(JsonSerializer::UnknownMembers::Ignored);
    EXPECT_EQ(strict.Encode(Purse{7}), R"({"coins":7})");
    EXPECT_EQ(strict.Decode<Purse>(R"({"coins":7})")->coins, 7);
    EXPECT_FALSE(strict.Decode<Purse>(R"({"coins":7,"gems":1})"));
    EXPECT_EQ(lenient.Decode<Purse>(R"({"coins":7,"gems":1})")->coins, 7);
    EXPECT_FALSE(lenient.Decode<Purse>("coins"));
}
