#include "protocol/Messages.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <memory>

#include "protocol/attack.pb.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/catalog/dynamicoffers/offer_displayed.pb.h"
#include "protocol/catalog/modules/shared/content.pb.h"
#include "protocol/catalog/modules/store/concurrent_iap_not_allowed.pb.h"
#include "protocol/catalog/modules/store/store_content_updated.pb.h"
#include "protocol/catalog/modules/wallet/earn_currency.pb.h"
#include "protocol/configuration.pb.h"
#include "protocol/error.pb.h"
#include "protocol/friends.pb.h"
#include "protocol/startup.pb.h"

using google::protobuf::Message;
using Protocol::Decode;
using Protocol::Encode;
using Protocol::Equal;
using Protocol::FromJson;
using Protocol::Hash;
using Protocol::ToJson;

namespace {

using Make = std::unique_ptr<Message> (*)();
template <class M>
std::unique_ptr<Message> A() {
    return std::make_unique<M>();
}

std::string Bytes(std::string_view hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 3) {
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    }
    return bytes;
}

std::string Hex(std::string_view bytes) {
    std::string hex;
    for (const unsigned char byte : bytes) {
        constexpr auto digits = "0123456789ABCDEF";
        if (!hex.empty()) hex += ' ';
        hex += {digits[byte / 16], digits[byte % 16]};
    }
    return hex;
}

template <class M>
M Read(std::string_view hex) {
    M message;
    EXPECT_TRUE(Decode(Bytes(hex), message));
    return message;
}

}  // namespace

TEST(Messages, AreTheSameInBytesAndInJson) {
    const struct {
        Make make;
        const char *json, *hex;
    } cases[]{
        {A<protos::StartupResponse>, "{}", ""},
        {A<protos::StartupResponse::PlayerData>, R"({"battlePass":{}})", "82 01 00"},
        {A<protos::StartupRequest>, R"({"userGeolocation":{"country":"BR"}})", "0A 04 0A 02 42 52"},
        {A<protos::Ftue>, R"({"isFirstAttackDone":true,"isFirstRaidDone":true,"isFirstShieldDone":true})",
         "08 01 10 01 18 01"},
        {A<protos::Match3StartRequest>, R"({"bet":1})", "08 01"},
        {A<protos::Match3FinishRequest>, R"({"status":"MATCH3_LOSE","bins":{},"usedPowerUps":{}})",
         "08 02 22 00 2A 00"},
        {A<protos::Match3FinishRequest>, R"({"status":7,"difficulty":9})", "08 07 10 09"},
        {A<protos::Match3FinishResponse>, R"({"newBattlePassPoints":"5","endOfContent":{}})",
         "80 01 05 8A 01 00"},
        {A<protos::PreLevelPowerUpEntry>, R"({"type":"PreLevelPowerUpType_ROCKET","balance":5})",
         "08 01 10 05"},
        {A<protos::UpgradeSectionResponse>, R"({"endOfContent":{}})", "3A 00"},
        {A<protos::Currency>, R"({"coins":"0"})", "10 00"},
        {A<protos::Inventory>, R"({"entries":{"2":"3","7":"1"}})", "0A 04 08 02 10 03 0A 04 08 07 10 01"},
        {A<protos::Configuration>, R"({"data":{"config":{"on":true}}})",
         "1A 18 0A 16 0A 06 63 6F 6E 66 69 67 12 0C 2A 0A 0A 08 0A 02 6F 6E 12 02 20 01"},
        {A<protos::Profile>, R"({"lastLogin":"1970-01-01T00:00:00Z"})", "2A 00"},
        {A<protos::ProfileFacebookLinkRequest>, R"({"facebookId":"abc"})", "0A 03 61 62 63"},
        {A<protos::SingleInt32>, R"({"value":-1})", "08 FF FF FF FF FF FF FF FF FF 01"},
        {A<protos::SingleInt64>, R"({"value":"4294967296"})", "08 80 80 80 80 10"},
        {A<protos::SingleString>, R"({"value":"offerId"})", "0A 07 6F 66 66 65 72 49 64"},
        {A<protos::CollectHourlyBonusResponse>, R"({"streakPercentageBonus":0.2})", "1D CD CC 4C 3E"},
        {A<protos::RaidResponse>, R"({"reward":"5","possiblePrizes":["1","2","300"]})",
         "08 05 2A 04 01 02 AC 02"},
        {A<protos::RaidResponse>,
         R"({"prizeCards":["RAID_CHEST_TYPE_TOP","RAID_CHEST_TYPE_MEDIUM",7],"nextTarget":{}})",
         "32 03 01 02 07 42 00"},
        {A<protos::AttackRequest>, R"({"playerId":"abc","buildingId":3})", "0A 03 61 62 63 10 03"},
        {A<protos::MeterFillEvent>, R"({"startTime":"1970-01-01T00:00:01Z"})", "22 02 08 01"},
        {A<protos::UnseenReferredPlayers>, R"({"referralState":{}})", "12 00"},
        {A<protos::AuthenticateArgs>, R"({"additionalArgs":"e30="})", "1A 02 7B 7D"},
        {A<catalog::modules::store::ConcurrentIAPNotAllowed>, R"({"productId":"a","sku":"b"})",
         "0A 01 61 12 01 62"},
        {A<catalog::modules::store::StoreContentUpdated>, R"({"productIds":["a","b"]})", "1A 01 61 1A 01 62"},
        {A<catalog::modules::shared::Content>, R"({"currencies":[{"currencyType":"c","amount":"5"}]})",
         "0A 05 0A 01 63 10 05"},
        {A<catalog::modules::wallet::EarnCurrency>, R"({"earnTransaction":{}})", "0A 00"},
        {A<catalog::dynamicoffers::OfferDisplayed>, R"({"metadata":{}})", "2A 00"},
    };
    for (const auto& [make, json, hex] : cases) {
        const auto fromJson = make(), fromBytes = make();
        SCOPED_TRACE(fromJson->GetTypeName());
        ASSERT_TRUE(FromJson(json, *fromJson));
        ASSERT_TRUE(Decode(Bytes(hex), *fromBytes));
        EXPECT_EQ(Hex(Encode(*fromJson)), hex);
        EXPECT_EQ(ToJson(*fromBytes), json);
        EXPECT_TRUE(Equal(*fromJson, *fromBytes));
        EXPECT_EQ(Hash(*fromJson), Hash(*fromBytes));
    }
}

TEST(Messages, TakeWhatOthersWriteDifferently) {
    const struct {
        const char* why;
        Make make;
        const char *read, *written;
    } cases[]{
        {"numbers one by one", A<protos::RaidResponse>, "28 01 28 02 28 AC 02", "2A 04 01 02 AC 02"},
        {"the last number wins", A<protos::RaidResponse>, "08 05 08 06", "08 06"},
        {"a message in two pieces", A<protos::RaidResponse>, "42 02 0A 00 42 02 10 03", "42 04 0A 00 10 03"},
        {"the last of two equal keys", A<protos::Inventory>, "0A 04 08 01 10 02 0A 04 08 01 10 03",
         "0A 04 08 01 10 03"},
        {"an unknown field goes last", A<protos::RaidResponse>, "48 07 08 05", "08 05 48 07"},
        {"a known field of another type", A<protos::Profile>, "18 05 0A 01 61", "0A 01 61 18 05"},
        {"fields of an older schema", A<catalog::modules::store::StoreContentUpdated>, "08 01 1A 01 61",
         "1A 01 61 08 01"},
    };
    for (const auto& [why, make, read, written] : cases) {
        SCOPED_TRACE(why);
        const auto message = make();
        ASSERT_TRUE(Decode(Bytes(read), *message));
        EXPECT_EQ(Hex(Encode(*message)), written);
    }
}

TEST(Messages, RefuseWhatIsBroken) {
    protos::Error error;
    for (const char* bytes : {"0A", "0A 05 61", "08 FF FF FF FF FF FF FF FF FF FF 01", "0A 01 FF"}) {
        EXPECT_FALSE(Decode(Bytes(bytes), error)) << bytes;
    }
    for (const char* json : {"", "null", R"({"code":"a")", R"({"code":[]})", R"({"code":"a","extra":1})"}) {
        EXPECT_FALSE(FromJson(json, error)) << json;
    }
}

TEST(Messages, WriteDefaultsIntoJsonForPeers) {
    EXPECT_EQ(ToJson(protos::Error(), Protocol::Defaults::Written), R"({"code":"","msg":"","metadata":{}})");
    // What may be absent stays so.
    protos::Currency currency;
    currency.set_tickets(0);
    EXPECT_EQ(ToJson(currency, Protocol::Defaults::Written), R"({"tickets":"0"})");
    EXPECT_EQ(ToJson(protos::PlayerAward(), Protocol::Defaults::Written),
              R"({"type":"AWARD_UNKNOWN","quantity":"0"})");
}

TEST(Messages, AreEqualByWhatTheirFieldsRead) {
    protos::Currency none, zero;
    zero.set_coins(0);
    EXPECT_TRUE(Equal(none, zero));
    EXPECT_EQ(Hash(none), Hash(zero));

    protos::StartupResponse::PlayerData absent, inside;
    inside.mutable_currency()->set_coins(0);
    EXPECT_FALSE(Equal(absent, inside));
    absent.mutable_currency();
    EXPECT_TRUE(Equal(absent, inside));

    EXPECT_FALSE(Equal(Read<protos::RaidResponse>("08 05"), Read<protos::RaidResponse>("08 05 48 07")));
    // The same bytes, but another event.
    EXPECT_FALSE(Equal(protos::SingleInt32(), protos::SingleInt64()));

    // Maps have no order, and lists have one.
    EXPECT_TRUE(Equal(Read<protos::Inventory>("0A 04 08 01 10 02 0A 04 08 03 10 04"),
                      Read<protos::Inventory>("0A 04 08 03 10 04 0A 04 08 01 10 02")));
    EXPECT_FALSE(Equal(Read<protos::RaidResponse>("2A 02 01 02"), Read<protos::RaidResponse>("2A 02 02 01")));
}

TEST(Messages, TellNegativeZeroApartButNeverSendIt) {
    protos::CollectHourlyBonusResponse positive, negative;
    negative.set_streak_percentage_bonus(-0.0f);
    EXPECT_FALSE(Equal(positive, negative));
    EXPECT_EQ(Encode(negative), "");
    EXPECT_TRUE(std::signbit(negative.streak_percentage_bonus()));

    positive.set_streak_percentage_bonus(std::numeric_limits<float>::quiet_NaN());
    EXPECT_TRUE(Equal(positive, protos::CollectHourlyBonusResponse(positive)));

    // A document's number is there even when it is 0.
    google::protobuf::Value number;
    number.set_number_value(-0.0);
    EXPECT_EQ(Encode(number).size(), 9u);
}
