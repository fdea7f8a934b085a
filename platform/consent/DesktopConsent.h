/*
 * Declares the consent device that decides by stored answer and country. Granting, revoking and
 * resetting share one path, so each of them is stored and reported alike.
 */
#pragma once

#include "platform/consent/PlayerConsent.h"

namespace Vuderaz::Platform {

class IPlatformDeviceInfo;

// Asks players where the law wants it, by the country that their computer is set to.
class DesktopConsent : public ConsentDevice {
public:
    explicit DesktopConsent(const IPlatformDeviceInfo& device) : device(device) {}

    // Takes the place of callbacks given before, and may call shouldAsk before it returns.
    void Tell(std::function<void(DataCollectionConsentStatus)> statusChanged,
              std::function<void()> shouldAsk) override;

    bool ShouldAskForConsent() const override;
    bool IsInRegulatedRegion() const override;
    DataCollectionConsentStatus CurrentConsentStatus() const override;
    void GrantConsent() override { Remember(DataCollectionConsentStatus::Granted); }
    void RevokeConsent() override { Remember(DataCollectionConsentStatus::Denied); }
    void ResetConsent() override { Remember(DataCollectionConsentStatus::Unknown); }

private:
    void Remember(DataCollectionConsentStatus answer);
    void TellWhetherToAsk();

    // Kept as a reference and read at each question about the region, so it has to outlive this
    // object.
    const IPlatformDeviceInfo& device;
    std::function<void(DataCollectionConsentStatus)> statusChanged;
    std::function<void()> shouldAsk;
    // What the last check found, so that shouldAsk isn't called again while the answer is still
    // open.
    bool hasToldToAsk = false;
};

}  // namespace Vuderaz::Platform
