#include <gtest/gtest.h>

#include "protocol/JsonSerializer.h"
#include "protocol/ProtobufSerializer.h"
#include "protocol/error.pb.h"

using namespace Brannock;

TEST(Serializers, CarryMessagesAsTheConnectionHasAgreed) {
    protos::Error error;
    error.set_code("NUR-400");

    const ProtobufSerializer binary(SerializationFormat::Protobuf), json(SerializationFormat::Json);
    EXPECT_EQ(binary.Encode(error), "\n\x07NUR-400");
    EXPECT_EQ(json.Encode(error), R"({"code":"NUR-400","msg":"","metadata":{}})");
    for (const ProtobufSerializer& serializer : {binary, json}) {
        EXPECT_EQ(serializer.Decode<protos::Error>(serializer.Encode(error))->code(), "NUR-400");
        EXPECT_FALSE(serializer.Decode<protos::Error>("{"));
    }
    EXPECT_TRUE(binary.Decode<protos::Error>(""));
}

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
