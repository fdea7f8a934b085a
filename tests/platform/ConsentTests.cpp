/*
 * Checks who has to be asked for consent, who is told of the answer and when, and then how build
 * files, build changes and environments are read. PlayerConsent works on a replaceable
 * ConsentDevice: the desktop one judges by the country that Traveller reports, and DistantDevice
 * lets a test speak from another thread. Handlers from Telling() append each status to `told`,
 * which tests empty with std::exchange before the next step. The game's own analytics and a
 * platform that is already gone are covered too.
 */
#include "platform/consent/PlayerConsent.h"

#include <thread>

#include "engine/core/EnumNames.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/consent/DesktopConsent.h"
#include "platform/core/PlatformEnvironmentEvaluator.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/BuildInfo.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using std::string;
using Status = DataCollectionConsentStatus;

// A device whose details a test can set freely; what isn't set stays empty.
struct Traveller : IPlatformDeviceInfo {
    const SystemInfo& System() const override { return system; }
    const RegionInfo& Region() const override { return region; }
    const string& Model() const override { return model; }

    SystemInfo system;
    RegionInfo region;
    string model;
};

class ConsentTest : public PlatformTest {
protected:
    PlayerConsent InCountry(const string& code) {
        // The country has to be set before the consent object is built over the device.
        device.region.countryCode = code;
        return PlayerConsent(std::make_unique<DesktopConsent>(device), PlatformLogger());
    }
    PlayerConsent::Handler Telling() {
        return [this](Status status) { told += string(Engine::NameOf(status)) + ' '; };
    }

    Traveller device;
    string told;
};

TEST_F(ConsentTest, PlayersAreAskedOnceWhereTheLawWantsIt) {
    {
        PlayerConsent consent = InCountry("US");
        EXPECT_FALSE(consent.IsConsentRequestRequired());
        // A status that is already known is told at once on subscribing, without a frame in
        // between. While it is still Unknown, as in the next block, the handler stays silent.
        consent.WhenConsentStatusUpdated(Telling());
        EXPECT_EQ(std::exchange(told, ""), "NotApplicable ");
    }
    {
        PlayerConsent consent = InCountry("DE");
        EXPECT_TRUE(consent.IsConsentRequestRequired());
        consent.WhenConsentStatusUpdated(Telling());
        EXPECT_EQ(told, "") << "nobody knows yet";
        // Each change is told as it happens, so both arrive in order and not just the last one.
        consent.ForbidDataCollection();
        consent.ConsentToDataCollection();
        EXPECT_EQ(std::exchange(told, ""), "Denied Granted ");
    }
    // Nobody answers this third object, yet it is Granted in a regulated country: the consent
    // given in the block before still holds.
    PlayerConsent consent = InCountry("BR");
    EXPECT_FALSE(consent.IsConsentRequestRequired());
    EXPECT_TRUE(consent.IsUserInRegulatedRegion());
    EXPECT_EQ(consent.ConsentStatus(), Status::Granted);
}

// As on a phone, whose own system speaks on a thread of its own.
struct DistantDevice : ConsentDevice {
    // `report` refers to a variable of the test, so the callback stored there can still be called
    // after the device has been destroyed with its PlayerConsent.
    explicit DistantDevice(std::function<void(Status)>& report) : report(report) {}
    void Tell(std::function<void(Status)> statusChanged, std::function<void()>) override {
        report = std::move(statusChanged);
    }
    bool ShouldAskForConsent() const override { return true; }
    bool IsInRegulatedRegion() const override { return true; }
    Status CurrentConsentStatus() const override { return Status::Unknown; }
    void GrantConsent() override {}
    void RevokeConsent() override {}
    void ResetConsent() override {}

    std::function<void(Status)>& report;
};

TEST_F(ConsentTest, OnlyTheMainThreadIsToldAndNobodyOnceThePlatformIsGone) {
    std::function<void(Status)> report;
    {
        PlayerConsent consent(std::make_unique<DistantDevice>(report), PlatformLogger());
        consent.WhenConsentStatusUpdated(Telling());
        // join() makes sure that the report has been made before `told` is checked. It must still
        // be empty then, as the news waits for the main thread's next frame.
        std::thread([&] { report(Status::Granted); }).join();
        EXPECT_EQ(told, "");
        runtime.RunFrame();
        EXPECT_EQ(std::exchange(told, ""), "Granted ");
        // This one is still waiting when the consent goes out of scope, and the frame that follows
        // must not deliver it.
        std::thread([&] { report(Status::Denied); }).join();
    }
    runtime.RunFrame();
    // Called after its PlayerConsent has gone, so the callback has to notice that and tell nobody.
    report(Status::Denied);
    EXPECT_EQ(told, "");
}

TEST_F(ConsentTest, AGameWithAnalyticsOfItsOwnAsksByItself) {
    struct Own : Analytics::IAnalytics {
        void SendEvent(const string& eventId, const TextMap&, bool) override { events.push_back(eventId); }
        std::vector<string> events;
    };
    const auto own = std::make_shared<Own>();
    // An app id is given as well, but the custom analytics take precedence and receive the
    // platform's own two events during Build.
    const auto platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                              .WithLoggerOptions({PlatformLogLevel::Info})
                              .WithAnalytics({.vireoAppId = "loopride", .customAnalytics = own})
                              .Build();
    EXPECT_EQ(own->events, (std::vector<string>{"DeviceParameters", "PlatformSDKInitialized"}));
    // Drops what was logged during Build, so that position 0 below means the warning is the first
    // thing said.
    TakeLog();
    auto& consent = platform->Get<PlayerConsent>();
    consent.WhenConsentStatusUpdated(Telling());
    consent.ConsentToDataCollection();
    EXPECT_EQ(TakeLog().find("[PlayerConsent] Tried to give consent to data collection, but"), 0);
    EXPECT_FALSE(consent.IsConsentRequestRequired());
    // The attempt changes nothing but the log: the status stays Unknown and no handler is called.
    EXPECT_EQ(consent.ConsentStatus(), Status::Unknown);
    EXPECT_EQ(told, "");
}

TEST_F(ConsentTest, WhatWasSaidLastOfAnalyticsHolds) {
    struct Own : Analytics::IAnalytics {
        void SendEvent(const string&, const TextMap&, bool) override {}
    };
    // The second WithAnalytics replaces the first one whole, custom analytics included. If they
    // had been merged, the warning would appear in the log.
    const auto platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                              .WithLoggerOptions({PlatformLogLevel::Info})
                              .WithAnalytics({.customAnalytics = std::make_shared<Own>()})
                              .WithAnalytics({"loopride"})
                              .Build();
    platform->Get<PlayerConsent>().ConsentToDataCollection();
    EXPECT_EQ(TakeLog().find("Tried to give consent"), string::npos);
}

TEST_F(ConsentTest, ABuildIsKnownByItsFile) {
    // Blanks around names and values and the carriage returns are cut off, and lines without a
    // colon are skipped. Of two build numbers the first one counts, so 1234 stays and 5 is
    // ignored.
    const BuildInfo info = BuildInfo::Parse(
        "[BuildInfo]\r\nBuildNumber:  1234 \r\n BuildNumber: 5\nnonsense\n\nAppVersion: 1.2\n");
    EXPECT_EQ(info.buildNumber, "1234");
    EXPECT_EQ(info.appVersion, "1.2");
    EXPECT_FALSE(info.isRetail);
    const string whole =
        "[BuildInfo]\nAppVersion: 1\nBuildNumber: 2\nBuildDate: 5 May\nIsRetail: True\n"
        "IsDezoDevelopment: False\nCompanyName: a\nProductName: b\n"
        "iPhoneBundleIdentifier: c\n";
    // Written back, the text must match to the letter, which fixes the order of the lines and the
    // spelling of "True" and "False".
    EXPECT_EQ(ToString(BuildInfo::Parse(whole)), whole);
    // One value that can't be read discards everything, even the build number found before it.
    EXPECT_EQ(BuildInfo::Parse("[BuildInfo]\nBuildNumber: 2\nIsRetail: maybe").buildNumber, "");
    TakeLog();
    EXPECT_EQ(BuildInfo::Parse("BuildNumber: 7").buildNumber, "");
    EXPECT_EQ(TakeLog(), "Not a BuildInfo\n");
    EXPECT_EQ(BuildInfo::Load().buildNumber, "");
}

TEST(BuildInfoTest, AnUpdateIsNoticedAtTheNextStart) {
    TestFolder folder;
    // Each row is one start over the same store, so the order matters: `lastRun` is what the rows
    // above left behind. The first start counts as a change. An empty build number in the fourth
    // row neither counts as one nor replaces the stored "2", which the fifth row finds again.
    const struct {
        const char *build, *lastRun;
        bool hasChanged;
    } runs[] = {{"1", "", true}, {"1", "1", false}, {"2", "1", true}, {"", "2", false}, {"2", "2", false}};
    for (const auto& [build, lastRun, hasChanged] : runs) {
        folder.Write("content/BuildInfo.txt", string("[BuildInfo]\nBuildNumber: ") + build);
        Engine::Runtime runtime(
            {Engine::Clock::Source::Hand, {folder.path / "content"}, folder.path / "store"});
        EXPECT_EQ(LastRun::Instance().BuildNumber(), lastRun);
        EXPECT_EQ(LastRun::Instance().HasBuildNumberChanged(), hasChanged) << build;
        runtime.RunFrame();
    }
}

TEST(PlatformEnvironmentTest, AKindOfBuildHasItsEnvironment) {
    using Kind = PlatformEnvironmentEvaluator;
    // Nothing set means a retail build, and so Production. A build that is both development and
    // staging counts as Development.
    EXPECT_EQ(Kind().DetermineEnvironment(), PlatformEnvironment::Production);
    EXPECT_EQ(Kind{.isRetailBuild = false}.DetermineEnvironment(), PlatformEnvironment::Staging);
    // The extra parentheses keep the preprocessor from splitting the braces at their comma into
    // two macro arguments.
    EXPECT_EQ((Kind{.isDevelopment = true, .isStaging = true}.DetermineEnvironment()),
              PlatformEnvironment::Development);
}

}  // namespace
}  // namespace Vuderaz::Platform
