#include "platform/configuration/ABTests.h"

#include <algorithm>

#include "engine/storage/PreferenceStore.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/configuration/RemoteConfig.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithABTest() {
    return With(ServicePlace::ABTest, [](VuderazPlatform& platform) {
        if (RemoteConfig* config = platform.Find<RemoteConfig>())
            platform.Add<ABTests>(*config, platform.Get<Analytics::IAnalytics>(),
                                  platform.Get<IPlatformNetworking>());
    });
}

namespace {

using Tests = std::vector<ABTestTest>;

constexpr const char* knownKey = "ABTest.KnowTests";
constexpr const char* disabledKey = "Dired.ABTests.DisableTestsForUser";

Tests LoadKnown() {
    const std::string stored = Engine::PreferenceStore::Current().Get(knownKey, "");
    if (stored.empty()) return {};
    Result<Tests> known = FromJson<Tests>(stored);
    if (known) return *std::move(known);
    // Damaged, it would only be in the way again.
    Engine::PreferenceStore::Current().Delete(knownKey);
    return {};
}

void SaveKnown(const Tests& tests) { Engine::PreferenceStore::Current().Set(knownKey, ToJson(tests)); }

}  // namespace

ABTests::ABTests(RemoteConfig& config, Analytics::IAnalytics& analytics, IPlatformNetworking& networking)
    : config(config),
      analytics(analytics),
      experiments(networking, PlatformServiceHosts::ExperimentsHost),
      changes(config.ConfigChanged, [this] { ConfigUpdated(); }) {
    TellService(LoadKnown());
}

ABTestConfig ABTests::Read() const {
    auto read = config.Get<ABTestConfig>("DiredABTests");
    read.segXPTracking = config.Get<SegXPTracking>("SegXPTracking");
    return read;
}

std::vector<ABTestTest> ABTests::GetTests() const { return Read().tests; }

void ABTests::DisableNewTests() { Engine::PreferenceStore::Current().Set(disabledKey, 1); }

void ABTests::ResetDisableNewTests() { Engine::PreferenceStore::Current().Delete(disabledKey); }

void ABTests::DisableSpecificTest(const std::string& testName) {
    Tests known = LoadKnown();
    auto test = std::ranges::find(known, testName, &ABTestTest::name);
    if (test == known.end()) test = known.insert(test, {.name = testName, .version = 1});
    test->Burn();
    SaveKnown(known);
    TellService(known);
}

void ABTests::ConfigUpdated() {
    const ABTestConfig read = Read();
    if (read.tests.empty()) return;
    const bool isDisabled = Engine::PreferenceStore::Current().Has(disabledKey);
    bool hasRefused = false;
    Tests known = LoadKnown();
    for (const ABTestTest& incoming : read.tests) {
        const auto test = std::ranges::find(known, incoming.name, &ABTestTest::name);
        if (test != known.end()) {
            test->version = incoming.version;
            test->group = incoming.group;
            test->state = incoming.state;
            continue;
        }
        known.push_back(incoming);
        if (!isDisabled) continue;
        known.back().Burn();
        // Once, or a service that doesn't listen would be asked without end.
        hasRefused |= refused.insert(incoming.name).second;
    }
    SaveKnown(known);
    Report(known, read.segXPTracking);
    TellService(known);
    Track(known, read.segXPTracking);
    if (hasRefused) config.ForceUpdate();
}

// Each version of a test once, whenever that was.
void ABTests::Report(const Tests& tests, const SegXPTracking& tracking) const {
    Engine::PreferenceStore& preferences = Engine::PreferenceStore::Current();
    for (const ABTestTest& test : tests) {
        if (!test.IsTrackable()) continue;
        TextMap parameters{{"name", test.name},
                           {"version", std::to_string(test.version)},
                           {"group", test.group.empty() ? "(undef)" : test.group}};
        if (test.isSegxpExperiment && !tracking.trackingKey.empty())
            parameters.Set(tracking.trackingKey, tracking.trackingValue);
        std::string marker = "ABTestLogEventABTestAttribution";
        for (const auto& [key, value] : parameters) marker += value;
        if (preferences.Has(marker)) continue;
        preferences.Set(marker, 1);
        analytics.SendEvent("ABTestAttribution", parameters);
    }
}

void ABTests::TellService(const Tests& tests) const {
    TextMap parameters;
    for (const ABTestTest& test : tests) {
        if (!test.IsFinished()) parameters.Set("abt[" + test.name + ']', std::to_string(test.version));
    }
    config.AddCustomParameters(parameters);
}

void ABTests::Track(const Tests& tests, const SegXPTracking& tracking) const {
    Engine::Json slugs = Engine::Json::array();
    for (const ABTestTest& test : tests) {
        if (test.isSegxpExperiment) slugs.push_back(test.name);
    }
    if (tracking.trackingValue.empty() || slugs.empty()) return;
    const Engine::Json body{{"tracking_id", tracking.trackingValue}, {"experiment_slugs", slugs}};
    experiments.Ask({.route = "POST /api/v1/experiments/trackings", .body = ToJson(body)});
}

}  // namespace Vuderaz::Platform
