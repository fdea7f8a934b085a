/*
 * Checks how two identifications are compared and counted, and which install id a platform takes
 * when earlier analytics left one behind. Each test builds whole platforms and reads their
 * identification; the metrics and the preferences carry over what the tests look at.
 */
#include "platform/accounts/IdentificationComparison.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using Names = std::vector<std::string>;

struct IdentificationTest : PlatformTest {
    std::unique_ptr<VuderazPlatform> Build(AnalyticsOptions analytics = {"loopride"}) {
        return VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
            .WithAnalytics(std::move(analytics))
            .Build();
    }
};

TEST_F(IdentificationTest, TwoIdentificationsAreComparedValueByValue) {
    const auto platform = Build();
    PlatformMetrics& metrics = platform->Get<PlatformTelemetry>().Metrics();
    IdentificationComparison comparison(metrics);
    // Drops what was counted so far, so that the text below holds only these comparisons.
    metrics.TakeNew();
    const auto facts = IdentificationFacts::Of(platform->Get<PlatformIdentification>());
    // Equal facts name no field but are still counted, as matching.
    EXPECT_EQ(comparison.CheckFieldMismatch(facts, facts), Names());
    IdentificationFacts other = facts;
    ++other.sessionCount;
    EXPECT_EQ(comparison.CheckFieldMismatch(facts, other), Names{"SessionCount"});
    // Even compared with themselves, missing installs count as a mismatch: two unknown installs
    // aren't the same one.
    EXPECT_EQ(comparison.CheckFieldMismatch({}, {}), (Names{"CurrentInstall", "FirstInstall"}));
    const std::string counted = metrics.TakeNew().dump();
    EXPECT_NE(counted.find(R"({"key":"field","value":{"stringValue":"sessioncount"}})"), std::string::npos);
    EXPECT_NE(counted.find(R"({"key":"is_matching","value":{"stringValue":"true"}})"), std::string::npos);
}

TEST_F(IdentificationTest, EarlierAnalyticsNameTheInstall) {
    runtime.preferences.Set("Device.InstallId.old-game", "an-old-install");
    // The platform is gone when this returns, but the preferences stay, so a later build finds the
    // id an earlier one used.
    const auto installId = [&](const std::string& legacyId) {
        const auto platform = Build({.vireoAppId = "loopride", .legacyAndroidVireoAppId = legacyId});
        return platform->Get<PlatformIdentification>().CurrentInstall().gameInstallId;
    };
    const std::string own = installId("");
    EXPECT_NE(own, "an-old-install");
    // Nothing is stored under this name, so the id already in use stays. In the next line there is
    // something, and it wins even over an id already in use.
    EXPECT_EQ(installId("another-game"), own);
    EXPECT_EQ(installId("old-game"), "an-old-install");
}

}  // namespace
}  // namespace Vuderaz::Platform
