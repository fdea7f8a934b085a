/*
 * Checks how a platform is put together and taken down, and two of its core services. Steps
 * registered with the builder run when Build is called, in the order of their places and not of
 * their registration; depending on the place, a step that throws is left out or ends the build.
 * One platform may stand at a time, so the tests destroy each before building the next and run
 * frames to let pending work finish. The last two tests cover dispatching work between threads and
 * the late arrival of the advertising identifier.
 */
#include <thread>

#include "platform/analytics/IAnalytics.h"
#include "platform/core/PlatformThreading.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/device/TrackingTransparency.h"
#include "platform/core/logging/PlatformLogger.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using std::string;

// Compared exactly with what a platform without optional services reports, so a change to the core
// services has to be made here too. Optional ones are appended after it.
constexpr const char* core =
    "AccountManager;CloudSave;DeviceInfo;Identification;Logging;Networking;PlayerConsent;"
    "PlayerProfile;Telemetry;TrackingTransparency";

// Writes its own end into a string of the test, which must outlive every platform that holds one.
// The text shows that Dispose runs before the destructor, and each once.
struct Purse {
    explicit Purse(string& story) : story(story) {}
    ~Purse() { story += "gone "; }
    void Dispose() { story += "disposed "; }

    string& story;
};

// Takes the place of the real analytics and writes each event as its id on one line, followed by a
// key=value line per parameter.
struct Events : Analytics::IAnalytics {
    explicit Events(string& sent) : sent(sent) {}
    void SendEvent(const string& eventId, const TextMap& parameters, bool) override {
        sent += eventId + '\n';
        for (const auto& [key, value] : parameters) sent += key + '=' + value + '\n';
    }

    string& sent;
};

class PlatformBuilderTest : public PlatformTest {};

TEST_F(PlatformBuilderTest, OnePlatformStandsAtATimeAndAnotherAfterIt) {
    string story;
    VuderazPlatformBuilder builder({"loopride"});
    // The step runs anew in every Build, so each of the three platforms gets its own Purse.
    builder.With(ServicePlace::Wallet, [&](VuderazPlatform& platform) { platform.Add<Purse>(story); });
    for (int i = 0; i < 3; ++i) {
        const std::unique_ptr<VuderazPlatform> platform = builder.Build();
        EXPECT_TRUE(platform->Find<Purse>());
        EXPECT_FALSE(platform->Find<Analytics::IAnalytics>());
        EXPECT_EQ(platform->EnabledServices(), core);
        // The platform of this round still stands, so a second one is refused. It is destroyed at
        // the end of the round, which lets the next Build succeed.
        EXPECT_THROW(VuderazPlatformBuilder({}).Build(), std::logic_error);
        runtime.RunFor(0.1);
    }
    EXPECT_FALSE(VuderazPlatform::IsAlreadyBuilt());
    // One more frame before comparing, because services may be freed later than the platform that
    // held them.
    runtime.RunFrame();
    EXPECT_EQ(story, "disposed gone disposed gone disposed gone ");
}

TEST_F(PlatformBuilderTest, ServicesJoinInTheirOrderAndAreReported) {
    string sent;
    // Makes a step that adds nothing and merely reports its service as enabled.
    const auto join = [](PlatformService service) {
        return [service](VuderazPlatform& platform) { platform.Report(service); };
    };
    const std::unique_ptr<VuderazPlatform> platform =
        VuderazPlatformBuilder({"loopride"})
            .With(ServicePlace::Store, join(PlatformService::Store))
            .With(ServicePlace::DeepLink, join(PlatformService::DeepLink))
            .With(ServicePlace::Singular, [](VuderazPlatform&) { throw std::runtime_error("no such app"); })
            .With(ServicePlace::Analytics,
                  [&](VuderazPlatform& built) {
                      // Added under the interface, so the platform's own events find it. They
                      // arrive during Build: the device's parameters first, the list of services
                      // last.
                      built.Add<Analytics::IAnalytics, Events>(sent);
                      built.Report(PlatformService::Analytics);
                  })
            .Build();
    EXPECT_TRUE(sent.starts_with("DeviceParameters\ndeviceModel=")) << sent;
    EXPECT_NE(sent.find("\nscreenWidth=1080\n"), string::npos) << sent;
    // Registered as Store, DeepLink, Analytics but reported the other way round, and Singular,
    // whose step threw, is absent.
    EXPECT_TRUE(sent.ends_with("PlatformSDKInitialized\nenabled_services=" + string(core) +
                               ";Analytics;DeepLink;Store\nsdk_version=1.37.0\n"))
        << sent;
    EXPECT_NE(TakeLog().find("[Platform] Singular was left out: no such app"), string::npos);
}

TEST_F(PlatformBuilderTest, AFailedBuildLeavesRoomForTheNext) {
    const VuderazPlatformOptions options{"loopride"};
    // No Build here: the constructor itself rejects an environment outside the enumeration.
    EXPECT_THROW(VuderazPlatformBuilder({"loopride", PlatformEnvironment(6)}), std::invalid_argument);
    EXPECT_THROW(VuderazPlatformBuilder(options).WithPlayer("me").Build(), std::invalid_argument);
    const auto fail = [](VuderazPlatform&) { throw std::runtime_error("no account"); };
    // Unlike Singular above, a failure at the Accounts place is not swallowed; the exception
    // leaves Build.
    EXPECT_THROW(VuderazPlatformBuilder(options).With(ServicePlace::Accounts, fail).Build(),
                 std::runtime_error);
    // Succeeds only if the failed builds before it gave up their claim to be the one platform. The
    // id mixes upper and lower case, which is allowed.
    EXPECT_TRUE(VuderazPlatformBuilder(options).WithPlayer("2f1b8c44-5a0e-4c1d-9a57-0D7C1BE3F6A2").Build());
}

TEST_F(PlatformBuilderTest, ThePlatformMayBeDisposedByWhomItCalls) {
    std::unique_ptr<VuderazPlatform> platform;
    string told;
    VuderazPlatformBuilder builder({"loopride"});
    // Destroys the platform that is calling it and builds another from the same builder. The
    // second handler must then be skipped, which is why told ends up as exactly "no answer".
    builder.WithAuthenticationResultHandler(
        [&](VuderazPlatform&, const PlatformAuthenticationResult& result) {
            told += result.error ? result.error->message : "signed in";
            platform.reset();
            platform = builder.Build();
        });
    builder.WithAuthenticationResultHandler([&](VuderazPlatform&, const auto&) { told += " too late"; });
    platform = builder.Build();
    // As a service does: it goes on after the call.
    struct AccountManager {
        void Fail(VuderazPlatform& platform) {
            platform.authenticationResult({PlatformAccountError{500, "no answer"}});
            // Writes to its own field after its platform was reset inside the call, so the service
            // has to stay in memory until Fail returns.
            ++failures;
        }
        int failures = 0;
    };
    platform->Add<AccountManager>().Fail(*platform);
    EXPECT_EQ(told, "no answer");
    runtime.RunFor(0.1);
    EXPECT_FALSE(platform->Find<AccountManager>());
}

TEST_F(PlatformBuilderTest, WorkRunsWhereItIsSentUnlessItIsCancelledFirst) {
    const PlatformThreading threading;
    const auto here = std::this_thread::get_id();
    const auto isHere = [here] { return std::this_thread::get_id() == here; };
    // Sent from the main thread to the main thread, the work runs inside Dispatch, and Get needs
    // no frame.
    EXPECT_TRUE(threading.Dispatch(isHere).Get()) << "at once";
    const Engine::Task<bool> background = threading.Dispatch(isHere, ThreadType::Background);
    EXPECT_FALSE(background.IsDone());
    RunUntil([&] { return background.IsDone(); });
    EXPECT_FALSE(background.Get());

    std::optional<Engine::Task<bool>> sentHome;
    // Sent from another thread, the work waits for a frame of the main one. The join comes first
    // so that sentHome is written before it is read here.
    std::thread([&] { sentHome = threading.Dispatch(isHere); }).join();
    EXPECT_FALSE(sentHome->IsDone());
    runtime.RunFrame();
    EXPECT_TRUE(sentHome->Get());

    Engine::CancellationSource cancellation;
    int runs = 0;
    const auto later = [&](Engine::Cancellation cancelled) {
        threading.DispatchAfter(
            std::chrono::milliseconds(500), [&] { ++runs; }, ThreadType::Main, cancelled);
    };
    later({});
    later(cancellation.Token());
    // The delay counts game time: a second with the scale at 0 uses up nothing of the 500
    // milliseconds.
    runtime.clock.timeScale = 0;
    runtime.RunFor(1);
    EXPECT_EQ(runs, 0) << "the game stood still";
    runtime.clock.timeScale = 1;
    cancellation.Cancel();
    // 0.45 seconds fall short of the delay and another 0.1 pass it. One run is expected of two
    // requests, as the other was cancelled in time.
    runtime.RunFor(0.45);
    EXPECT_EQ(runs, 0);
    runtime.RunFor(0.1);
    EXPECT_EQ(runs, 1);
}

TEST_F(PlatformBuilderTest, TheAdvertisingIdentifierArrivesLaterAndIsToldOnce) {
    // Runs once with a device that gives no identifier and once with one that does; listeners must
    // be told in both cases.
    for (const string id : {"", "abc"}) {
        runtime.preferences.Set("Device.AdvertisingId", id);
        const std::unique_ptr<VuderazPlatform> platform = VuderazPlatformBuilder({"loopride"}).Build();
        auto& tracking = platform->Get<TrackingTransparency>();
        EXPECT_EQ(tracking.Status(), TrackingTransparencyStatus::Pending);
        EXPECT_EQ(tracking.AdvertisementId(), "00000000-0000-0000-0000-000000000000");
        int early = 0, late = 0;
        tracking.WhenStatusResolved([&](auto) { ++early; });
        // Unsubscribed while the status is still pending, so this handler must not be called when
        // it resolves.
        tracking.Unsubscribe(
            tracking.WhenStatusResolved([&](auto) { ADD_FAILURE() << "it no longer listens"; }));
        RunUntil([&] { return early > 0; });
        // Subscribes after the status is known and must still be told. The frames that follow
        // would expose a second call to either counter, as the sum has to be exactly 2.
        tracking.WhenStatusResolved([&](auto) { ++late; });
        runtime.RunFor(0.1);
        EXPECT_EQ(early + late, 2);
        EXPECT_EQ(tracking.Status() == TrackingTransparencyStatus::Granted, !id.empty());
        // 36 is the length of the placeholder with its hyphens, which stays when the device has no
        // identifier; 3 is that of "abc".
        EXPECT_EQ(tracking.AdvertisementId().size(), id.empty() ? 36 : 3);
    }
}

}  // namespace
}  // namespace Vuderaz::Platform
