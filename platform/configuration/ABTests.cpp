/*
 * Keeps the tests that the player knows in step with the configuration and tells others about
 * them. Each configuration update is merged into the saved list; then the list is saved, reported
 * to analytics, sent back as request parameters and, for some experiments, posted to the
 * experiments service. Staying out is done by burning a test, and the parameters then carry its
 * negative version. The game can replace the configuration source, the storage, the logger and the
 * tracking call through the options.
 */
#include "platform/configuration/ABTests.h"

#include <algorithm>
#include <functional>

#include "engine/storage/PreferenceStore.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/configuration/RemoteConfig.h"
#include "platform/configuration/TestSerializers.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithABTest(ABTestOptions wanted) {
    return With(ServicePlace::ABTest, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        // Without a RemoteConfig no ABTests is added, even if the options bring a configuration of
        // their own.
        if (RemoteConfig* remote = platform.Find<RemoteConfig>())
            platform.Add<ABTests>(wanted, *remote, platform.Get<Analytics::IAnalytics>(),
                                  platform.Get<IPlatformNetworking>());
    });
}

namespace {

constexpr const char* disabledKey = "Dired.ABTests.DisableTestsForUser";

class DefaultConfig : public IConfig {
public:
    explicit DefaultConfig(RemoteConfig& remote)
        : remote(remote),
          changes(remote.ConfigChanged, [this] { Update(); }) {}

    ABTestConfig Get() const override {
        auto read = remote.Get<ABTestConfig>("DiredABTests");
        // The tracking pair is read from its own place in the configuration and replaces whatever
        // came along with the tests.
        read.segXPTracking = remote.Get<SegXPTracking>("SegXPTracking");
        return read;
    }
    void AddCustomParameters(const TextMap& parameters, bool update) override {
        remote.AddCustomParameters(parameters);
        if (update) remote.ForceUpdate();
    }

private:
    RemoteConfig& remote;
    Engine::Listening changes;
};

// Each version of a test once, whenever that was.
void ReportOnce(Analytics::IAnalytics& analytics, const std::string& eventId, const TextMap& parameters) {
    // The marker is made of the event and all parameter values, so a new group or tracking value
    // is reported again just like a new version.
    std::string marker = "ABTestLogEvent" + eventId;
    for (const auto& [key, value] : parameters) marker += value;
    Engine::PreferenceStore& preferences = Engine::PreferenceStore::Current();
    if (preferences.Has(marker)) return;
    preferences.Set(marker, 1);
    analytics.SendEvent(eventId, parameters);
}

}  // namespace

// Options that were left empty get defaults here. The platform objects are used by reference later
// on and must outlive this one.
ABTests::ABTests(ABTestOptions options, RemoteConfig& remote, Analytics::IAnalytics& analytics,
                 IPlatformNetworking& networking)
    : config(options.customConfig ? options.customConfig : std::make_shared<DefaultConfig>(remote)),
      known(options.customTestSerializer ? options.customTestSerializer
                                         : std::make_shared<DefaultSerializer>()),
      log(std::move(options.customLogger)),
      post(std::move(options.customSegXpTrackingCallback)),
      changes(config->Update, [this] { ConfigUpdated(); }) {
    // Without std::ref, bind_front would try to copy the analytics object instead of referring to
    // it.
    if (!log) log = std::bind_front(ReportOnce, std::ref(analytics));
    if (!post) {
        // The path argument is ignored because the route already names it, and the answer isn't
        // looked at.
        post = [experiments = ServiceClient(networking, PlatformServiceHosts::ExperimentsHost)](
                   const std::string&, const std::string& body) {
            experiments.Ask({.route = "POST /api/v1/experiments/trackings", .body = body});
        };
    }
    // Lets the first requests carry the tests known from earlier runs, without forcing a request
    // now.
    UpdateRemoteConfig(known->Load(), false);
}

// The mark is kept in the preferences, so it holds across restarts until ResetDisableNewTests
// deletes it. It is looked at only when an update brings a test that isn't known yet.
void ABTests::DisableNewTests() { Engine::PreferenceStore::Current().Set(disabledKey, 1); }

void ABTests::ResetDisableNewTests() { Engine::PreferenceStore::Current().Delete(disabledKey); }

void ABTests::DisableSpecificTest(const std::string& testName) {
    Tests tests = known->Load();
    auto test = std::ranges::find(tests, testName, &ABTestTest::name);
    // A test the player hasn't met yet is added with version 1, because Burn leaves 0 alone. It
    // becomes -1 and is then no longer new when the configuration brings it.
    if (test == tests.end()) test = tests.insert(test, {.name = testName, .version = 1});
    test->Burn();
    known->Save(tests);
    UpdateRemoteConfig(tests, false);
}

DefaultSerializer* ABTests::LocalTestSerializer() const {
    return dynamic_cast<DefaultSerializer*>(known.get());
}

void ABTests::ConfigUpdated() {
    const ABTestConfig read = config->Get();
    // With no tests in the configuration, the saved list stays as it is and nothing is reported.
    if (read.tests.empty()) return;
    const bool isDisabled = Engine::PreferenceStore::Current().Has(disabledKey);
    bool hasRefused = false;
    Tests tests = known->Load();
    // Known tests take over the incoming version, group and state, while new ones are appended.
    // Tests that the configuration no longer mentions stay in the list.
    for (const ABTestTest& incoming : read.tests) {
        const auto test = std::ranges::find(tests, incoming.name, &ABTestTest::name);
        if (test != tests.end()) {
            test->version = incoming.version;
            test->group = incoming.group;
            test->state = incoming.state;
            continue;
        }
        tests.push_back(incoming);
        if (!isDisabled) continue;
        tests.back().Burn();
        // Once, or a service that doesn't listen would be asked without end.
        hasRefused |= refused.insert(incoming.name).second;
    }
    known->Save(tests);
    Report(tests, read.segXPTracking);
    // Forces a request only if a new test was refused in this pass, so that the service hears of
    // it soon; otherwise the parameters wait for the next one.
    UpdateRemoteConfig(tests, hasRefused);
    Track(tests, read.segXPTracking);
}

void ABTests::Report(const Tests& tests, const SegXPTracking& tracking) const {
    for (const ABTestTest& test : tests) {
        // Runs for the whole list at each update. The default logger drops repeats, but a custom
        // one gets them all.
        if (!test.IsTrackable()) continue;
        TextMap parameters{{"name", test.name},
                           {"version", std::to_string(test.version)},
                           {"group", test.group.empty() ? "(undef)" : test.group}};
        if (test.isSegxpExperiment && !tracking.trackingKey.empty())
            parameters.Set(tracking.trackingKey, tracking.trackingValue);
        log("ABTestAttribution", parameters);
    }
}

void ABTests::UpdateRemoteConfig(const Tests& tests, bool forceUpdate) const {
    TextMap parameters;
    for (const ABTestTest& test : tests) {
        // A burnt test "shorter-levels" of version 3 is sent as abt[shorter-levels] = -3. Finished
        // tests are left out.
        if (!test.IsFinished()) parameters.Set("abt[" + test.name + ']', std::to_string(test.version));
    }
    config->AddCustomParameters(parameters, forceUpdate);
}

void ABTests::Track(const Tests& tests, const SegXPTracking& tracking) const {
    Engine::Json slugs = Engine::Json::array();
    for (const ABTestTest& test : tests) {
        if (test.isSegxpExperiment) slugs.push_back(test.name);
    }
    // The service needs both an ID and at least one experiment; without either nothing is posted.
    if (tracking.trackingValue.empty() || slugs.empty()) return;
    const Engine::Json body{{"tracking_id", tracking.trackingValue}, {"experiment_slugs", slugs}};
    post("/api/v1/experiments/trackings", ToJson(body));
}

}  // namespace Vuderaz::Platform
