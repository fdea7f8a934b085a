#include "platform/consent/PlayerConsent.h"

#include <thread>

#include "engine/core/EnumNames.h"
#include "platform/consent/DesktopConsent.h"
#include "platform/core/device/BuildInfo.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using std::string;
using Status = DataCollectionConsentStatus;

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
        consent.WhenConsentStatusUpdated(Telling());
        EXPECT_EQ(std::exchange(told, ""), "NotApplicable ");
    }
    {
        PlayerConsent consent = InCountry("DE");
        EXPECT_TRUE(consent.IsConsentRequestRequired());
        consent.WhenConsentStatusUpdated(Telling());
        EXPECT_EQ(told, "") << "nobody knows yet";
        consent.ForbidDataCollection();
        consent.ConsentToDataCollection();
        EXPECT_EQ(std::exchange(told, ""), "Denied Granted ");
    }
    PlayerConsent consent = InCountry("BR");
    EXPECT_FALSE(consent.IsConsentRequestRequired());
    EXPECT_TRUE(consent.IsUserInRegulatedRegion());
    EXPECT_EQ(consent.ConsentStatus(), Status::Granted);
}

// As on a phone, whose own system speaks on a thread of its own.
struct DistantDevice : ConsentDevice {
    explicit DistantDevice(std::function<void(Status)>& report) : report(report) {}
    void Tell(std::function<void(Status)> statusChanged, std::function<void()>) override {
        report = std::move(statusChanged);
    }
    bool ShouldAskForConsent() const override { return true; }
    bool IsInRegulatedRegion() const override { return true; }
    Status CurrentConsentStatus() const override { return Status::Unknown; }
    void GrantConsent() override {}
    void RevokeConsent() override {}

    std::function<void(Status)>& report;
};

TEST_F(ConsentTest, OnlyTheMainThreadIsToldAndNobodyOnceThePlatformIsGone) {
    std::function<void(Status)> report;
    {
        PlayerConsent consent(std::make_unique<DistantDevice>(report), PlatformLogger());
        consent.WhenConsentStatusUpdated(Telling());
        std::thread([&] { report(Status::Granted); }).join();
        EXPECT_EQ(told, "");
        runtime.RunFrame();
        EXPECT_EQ(std::exchange(told, ""), "Granted ");
        std::thread([&] { report(Status::Denied); }).join();
    }
    runtime.RunFrame();
    report(Status::Denied);
    EXPECT_EQ(told, "");
}

TEST_F(ConsentTest, ABuildIsKnownByItsFile) {
    const BuildInfo info = BuildInfo::Parse(
        "[BuildInfo]\r\nBuildNumber:  1234 \r\n BuildNumber: 5\nnonsense\n\nAppVersion: 1.2\n");
    EXPECT_EQ(info.buildNumber, "1234");
    EXPECT_EQ(info.appVersion, "1.2");
    TakeLog();
    EXPECT_EQ(BuildInfo::Parse("BuildNumber: 7").buildNumber, "");
    EXPECT_EQ(TakeLog(), "Not a BuildInfo\n");
    EXPECT_EQ(BuildInfo::Load().buildNumber, "");
}

}  // namespace
}  // namespace Vuderaz::Platform
