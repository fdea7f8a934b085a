/*
 * Checks how hooks are matched with values by the types of their parameters, and how what they
 * return is packed into a payload and found again. HookPool calls the hooks and HookSerializer
 * packs and unpacks, as JSON or as Protobuf, with the same behaviour expected of both in the first
 * test. The later tests cover matching by members, telling a foreign payload from a damaged one,
 * records read from store items, and the pools used for signing in.
 */
#include <gtest/gtest.h>

#include "platform/metagame/hooks/AuthenticationHooksBuilder.h"
#include "platform/store/Content.h"
#include "protocol/currency.pb.h"
#include "protocol/v1/get_configs_args.pb.h"

namespace Vuderaz::Platform {
namespace {

using Kind = HookSerializer::Kind;
using protos::v1::ConfigSpec;
using protos::v1::GetConfigsArgs;
using std::string;

struct Gift {
    string colour;
    int amount = 0;
    static auto Fields() { return Engine::Members<&Gift::colour, &Gift::amount>(); }
};

ConfigSpec Named(const string& name) {
    ConfigSpec spec;
    spec.set_name(name);
    return spec;
}

TEST(HookTest, AHookGetsWhatIsAtHandAndWhatThePayloadHas) {
    for (const Kind kind : {Kind::JSON, Kind::Protobuf}) {
        HookPool writing(kind);
        EXPECT_EQ(writing.CallHooks(), kind == Kind::JSON ? "[]" : "");
        writing.AddHook([] { return Named("first"); });
        // A hook that returns nothing and one that returns an empty optional leave no trace in the
        // payload.
        writing.AddHook([] {});
        writing.AddHook([]() -> std::optional<ConfigSpec> { return std::nullopt; });
        writing.AddHook([] { return Named("second"); });
        const string payload = writing.CallHooks();

        HookPool reading(kind);
        string told;
        // The player and the time come from what is given, the ConfigSpec from the payload. It
        // holds two of them, and the first one is taken.
        reading.AddHook([&](const Player& player, std::int64_t time, const ConfigSpec& spec) {
            told += player.ShortId() + ' ' + std::to_string(time) + ' ' + spec.name();
        });
        // Nobody has a GetConfigsArgs. As the parameter is optional, the hook is still called,
        // with an empty value.
        reading.AddHook([&](std::int64_t time, const std::optional<GetConfigsArgs>& missing) {
            told += ", " + std::to_string(time) + (missing ? " and more" : " alone");
        });
        const HookPool::Given given{Player{"12345678-9", "secret"}, std::int64_t{7}};
        reading.CallHooks(given, payload);
        EXPECT_EQ(told, "12345678 7 first, 7 alone");
        EXPECT_FALSE(HookSerializer(kind).Unmarshal<ConfigSpec>("")) << "a server may add nothing";
        // Gift is neither given nor in the payload, and the parameter isn't optional, so the call
        // must throw instead of leaving the hook out.
        reading.AddHook([](const Gift&) {});
        EXPECT_THROW(reading.CallHooks(given, payload), std::invalid_argument);
    }
}

TEST(HookTest, InJsonAValueIsKnownByItsMembers) {
    const HookSerializer json(Kind::JSON);
    // A payload is an array of texts, each of them JSON in itself. For a Gift the entry with
    // "size" is passed over, as Gift has no such member, and the one with "amount" fits though
    // "colour" is missing.
    const string payload = json.Marshal({R"({"size":3})", R"({"amount":5})"});
    EXPECT_EQ(payload, R"(["{\"size\":3}","{\"amount\":5}"])");
    EXPECT_EQ(json.Unmarshal<Gift>(payload)->amount, 5);
    EXPECT_FALSE(json.Unmarshal<string>(payload));
    GetConfigsArgs asked;
    asked.add_configs()->set_name("first");
    // The first message has no name set. Its members must be written even so, or it could be
    // mistaken for the GetConfigsArgs behind it, and the count would be 0.
    const string messages = json.Marshal({json.Encode(ConfigSpec()), json.Encode(asked)});
    EXPECT_EQ(json.Unmarshal<GetConfigsArgs>(messages)->configs_size(), 1) << "also by those without a value";
    const string withEmpty = json.Marshal({json.Encode(protos::Currency()), R"({"amount":5})"});
    EXPECT_EQ(json.Unmarshal<Gift>(withEmpty)->amount, 5) << "what has no members may be anything";
    EXPECT_TRUE(json.Unmarshal<protos::Currency>(withEmpty));
}

TEST(HookTest, APayloadOfTheOtherKindIsToldFromADamagedOne) {
    const HookSerializer json(Kind::JSON), binary(Kind::Protobuf);
    EXPECT_THROW(binary.Unmarshal<ConfigSpec>(json.Marshal({"{}"})), WrongMessageSerializerException);
    EXPECT_THROW(json.Unmarshal<ConfigSpec>(binary.Marshal({binary.Encode(Named("a"))})),
                 WrongMessageSerializerException);
    // First an array that breaks off, then a whole array whose entry breaks off: the damage may
    // lie at either level.
    for (const char* damaged : {"[{", R"(["[{"])"}) {
        try {
            json.Unmarshal<ConfigSpec>(damaged);
            ADD_FAILURE();
        } catch (const WrongMessageSerializerException&) {
            // Caught ahead of the general error, so that a wrong guess about the kind counts as a
            // failure even if its type is also a runtime_error.
            ADD_FAILURE() << "neither can read it";
        } catch (const std::runtime_error& error) {
            EXPECT_NE(string(error.what()).find("possibly corrupted"), string::npos);
        }
    }
    // Gift is a plain record and no Protobuf message, so the binary kind can't write it.
    EXPECT_THROW(binary.Encode(Gift()), std::invalid_argument);
}

TEST(HookTest, AnItemTellsAboutItselfInARecord) {
    // Names are matched whatever their case, so "AMOUNT" fills amount, and "size", which Gift
    // lacks, is ignored.
    const Store::Item item{"balloon", {{"Colour", "red"}, {"AMOUNT", 3}, {"size", 7}}};
    const Gift gift = item.GetItemAs<Gift>();
    EXPECT_EQ(gift.colour, "red");
    EXPECT_EQ(gift.amount, 3);
    EXPECT_THROW((Store::Item{"balloon", {{"amount", "many"}}}.GetItemAs<Gift>()), Engine::DataError);
    EXPECT_EQ(ToString(Store::Currency{25, "coins"}), "Currency { Type: coins, Amount: 25 }");
}

TEST(HookTest, AccountsAreMadeAndSignedInWithWhatHooksAdd) {
    AuthenticationHooksBuilder builder(Kind::JSON);
    // Built before any hook is added: the pools are shared with the builder, so later hooks still
    // take part.
    const AuthenticationHooksBuilder::Pools pools = builder.Build();
    builder.AddRequestCreateHook([] {
               return Gift{"red", 1};
           })
        .AddRequestAuthenticateHook([](const Player& player) { return player.ShortId(); })
        .AddResponseAuthenticateHook([](std::int64_t time) { return time + 1; });
    EXPECT_EQ(pools.requestCreate->CallHooks(), R"(["{\"colour\":\"red\",\"amount\":1}"])");
    const Player player{"12345678", "secret"};
    // The text is quoted twice, once as a JSON value and once as an entry of the array.
    EXPECT_EQ(pools.requestAuthenticate->CallHooks({player}), R"(["\"12345678\""])");
    EXPECT_EQ(pools.responseAuthenticate->CallHooks({player, std::int64_t{4}}), R"(["5"])");
}

}  // namespace
}  // namespace Vuderaz::Platform
