/*
 * Follows an event from SendEvent to the collector and checks what arrives, how often and in what
 * parts. The fixture's `answer` plays the server: it records each accepted letter as a pair of
 * idempotency header and body, and spoils the reply to the first one, so that a test which sends
 * also meets a resend. Tests run frames until enough letters were heard or events.json, which
 * holds unsent events, is gone. Consent and the platform's end are then changed in the middle of
 * that exchange.
 */
#include <filesystem>
#include <nlohmann/json.hpp>

#include "platform/analytics/Analytics.h"
#include "platform/consent/PlayerConsent.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "protocol/catalog/dynamicoffers/offer_displayed.pb.h"
#include "protocol/catalog/modules/store/purchase_info.pb.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform::Analytics {
namespace {

// An empty message gives an empty map. Top-level strings stay as they are, quotes included, while
// nested messages become compact JSON.
TEST(MessageEventTest, FieldsBecomeParametersUnlessTheySayNothing) {
    ::catalog::modules::store::PurchaseInfo purchase;
    EXPECT_EQ(ParametersOf(purchase), TextMap());

    purchase.set_sku_reference_price(4.99);
    purchase.set_product_id("starter \"pack\"");
    auto& content = *purchase.mutable_content();
    auto& coins = *content.add_currencies();
    coins.set_currency_type("coins");
    coins.set_amount(500);
    content.add_currencies()->set_currency_type("gems");
    content.add_items()->set_item_id("hammer");
    // Asking for the mutable submessage is enough to make it present, so it appears as "{}". A
    // scalar that was never set is left out instead, like the amount of "gems".
    purchase.mutable_currency_cost();
    EXPECT_EQ(ParametersOf(purchase),
              (TextMap{{"product_id", "starter \"pack\""},
                       {"content", R"({"currencies":[{"currency_type":"coins","amount":500},)"
                                   R"({"currency_type":"gems"}],"items":[{"item_id":"hammer"}]})"},
                       {"currency_cost", "{}"},
                       {"sku_reference_price", "4.99"}}));

    // Whole numbers keep neither a fraction nor an exponent. A JSON dump would write 1.0, and
    // std::to_chars would choose the shorter 1e+05 for the first price.
    for (const auto& [price, text] : {std::pair(100'000.0, "100000"), std::pair(1.0, "1")}) {
        purchase.set_sku_reference_price(price);
        EXPECT_EQ(*ParametersOf(purchase).Find("sku_reference_price"), text);
    }
}

// The collector hears everything, but its answers may be lost.
class AnalyticsTest : public PlatformTest {
protected:
    AnalyticsTest() {
        // Consent and `answer` must both be in place before Build, as a platform may read the one
        // and call the other from its start.
        runtime.preferences.Set("Device.DataCollectionConsent",
                                static_cast<int>(DataCollectionConsentStatus::Granted));
        answer = [this](const std::string& request) {
            if (!request.starts_with("POST /v1/events "))
                return Answer("200 OK", R"({"account":{"id":"ann","securityToken":"x"}})");
            // Header names may come in any case. The offset found in the lowered copy is then used
            // on the original request, so lowering must keep its length.
            const std::size_t name = Engine::ToLower(request).find("idempotency-key: ");
            EXPECT_NE(name, std::string::npos) << request;
            std::unique_lock lock(mutex);
            // The limit counts headers and body together. A refused request isn't recorded, so
            // `letters` holds just what the collector took.
            if (request.size() > largest) return Answer("413 Payload Too Large", "");
            letters.emplace_back(request.substr(name, request.find('\r', name) - name),
                                 request.substr(request.find("\r\n\r\n") + 4));
            // "lost" is no HTTP reply, so the sender can't know that its first letter arrived and
            // has to repeat it.
            const bool isLost = letters.size() == 1;
            // Heard() needs `mutex` while a test may be holding `silence`. Waiting for `silence`
            // with `mutex` still locked would block both sides for good.
            lock.unlock();
            const std::lock_guard wait(silence);
            return isLost ? "lost" : Answer("200 OK", "{}");
        };
        Build();
    }

    void Build() {
        // Without this reset the new platform would be built while the old one still lives, as
        // assignment destroys the old one last.
        platform.reset();
        platform = VuderazPlatformBuilder({"loopride"}).WithAnalytics({"game"}).Build();
    }
    std::size_t Heard() {
        std::lock_guard lock(mutex);
        return letters.size();
    }

    std::mutex mutex;
    std::vector<std::pair<std::string, std::string>> letters;
    std::atomic<std::size_t> largest = std::string::npos;
    // While a test holds it, letters are heard and not answered.
    std::mutex silence;
    std::unique_ptr<VuderazPlatform> platform;
};

TEST_F(AnalyticsTest, WhatArrivedUnheardIsSentAgainUnderItsNameAndNothingElseTwice) {
    platform->Get<IAnalytics>().SendEvent("Bought", {{"product", "tickets_2"}});
    RunUntil([&] { return Heard() == 2; });
    // Header and body are both compared: the repeat must carry the same key, or a collector
    // couldn't recognise it as the same letter.
    EXPECT_EQ(letters[0], letters[1]);
    EXPECT_NE(letters[0].second.find("Bought"), std::string::npos);
    // The game may be killed at any moment.
    const auto kept = platform->File("events.json").Path();
    RunUntil([&] { return !std::filesystem::exists(kept); });

    platform->Get<IAnalytics>().SendEvent("Left");
    // The platform is replaced right after SendEvent, so "Left" has to survive in events.json and
    // be sent by its successor under a new key.
    Build();
    EXPECT_TRUE(std::filesystem::exists(kept));
    RunUntil([&] { return Heard() == 3; });
    EXPECT_EQ(letters[2].second.find("Bought"), std::string::npos);
    EXPECT_NE(letters[2].second.find("Left"), std::string::npos);
    EXPECT_NE(letters[2].first, letters[1].first);
}

TEST_F(AnalyticsTest, WhatIsTooMuchAtOnceArrivesInParts) {
    // Five texts of 1,000 characters already fill 5,000 bytes without headers, so at most four
    // events fit into a letter. Number 2 is too large even alone.
    largest = 5'000;
    std::vector<std::string> told, heard;
    for (int n = 0; n < 20; ++n) {
        // Nobody will ever take the third, and the others don't wait for it.
        platform->Get<IAnalytics>().SendEvent("mine " + std::to_string(n),
                                              {{"text", std::string(n == 2 ? 5'000 : 1'000, 'x')}});
        if (n != 2) told.push_back("mine " + std::to_string(n));
    }
    platform->Get<Analytics>().TriggerAllEventsUpload();
    const auto kept = platform->File("events.json").Path();
    EXPECT_TRUE(std::filesystem::exists(kept));
    // The file goes once nothing is left to send, number 2 included. `letters` is read without its
    // mutex from here on.
    RunUntil([&] { return !std::filesystem::exists(kept); });
    // Only the first letter came twice, as its answer was lost.
    for (std::size_t n = 1; n < letters.size(); ++n) {
        const Engine::Json letter = Engine::ParseJson(letters[n].second);
        for (const Engine::Json& event : letter["events"]) {
            const std::string name = event["event"];
            if (name.starts_with("mine")) heard.push_back(name);
        }
    }
    // Comparing whole lists checks the order as well as that nothing is missing or doubled.
    EXPECT_EQ(heard, told);
}

TEST_F(AnalyticsTest, WhatWasForbiddenOnceNeverLeavesThoughThePlayerThinksAgain) {
    auto& analytics = platform->Get<Analytics>();
    const auto forbidAndAllow = [this] {
        platform->Get<PlayerConsent>().ForbidDataCollection();
        platform->Get<PlayerConsent>().ConsentToDataCollection();
    };
    analytics.SendEvent("Lost");
    RunUntil([&] { return Heard() == 1; });
    forbidAndAllow();

    {
        // While this lock is held, the second letter stays on its way and "Behind it" has to wait
        // for the answer. Consent is withdrawn in just that state, and the answer comes when the
        // block ends.
        const std::lock_guard unanswered(silence);
        analytics.SendEvent("Answered late");
        // Another head, and so another letter.
        analytics.SetIdentifier("mood", "doubtful");
        analytics.SendEvent("Behind it");
        RunUntil([&] { return Heard() == 2; });
        forbidAndAllow();
    }

    analytics.SendEvent("Allowed");
    // Gives a forbidden event time to turn up. It would then add a letter, or a second event to
    // one of those checked below.
    runtime.RunFor(30);
    RunUntil([&] { return Heard() == 3; });
    // The first also says who plays, and on what.
    EXPECT_NE(letters[0].second.find("Lost"), std::string::npos);
    for (const auto& [letter, event] : {std::pair(1, "Answered late"), std::pair(2, "Allowed")}) {
        const Engine::Json events = Engine::ParseJson(letters[letter].second)["events"];
        ASSERT_EQ(events.size(), 1) << events;
        EXPECT_EQ(events[0]["event"], event);
    }
}

TEST_F(AnalyticsTest, ASessionLastsUntilTheGameIsPutAwayHoweverItEnds) {
    // Played for 95 seconds, then paused for 100: the session ends at the pause with 95,000 ms,
    // and Dispose must not count it a second time.
    runtime.clock.Sleep(std::chrono::seconds(95));
    runtime.app.SetPaused(true);
    runtime.clock.Sleep(std::chrono::seconds(100));
    platform->Dispose();
    const Engine::Json measured = platform->Get<PlatformTelemetry>().Metrics().TakeNew();
    for (const Engine::Json& metric : measured) {
        if (metric["name"] != "vuderaz.platform.sdk.analytics.session_duration") continue;
        const Engine::Json& sessions = metric["histogram"]["dataPoints"][0];
        EXPECT_EQ(sessions["count"], 1);
        EXPECT_EQ(sessions["sum"], 95'000);
        return;
    }
    FAIL() << measured;
}

}  // namespace
}  // namespace Vuderaz::Platform::Analytics
