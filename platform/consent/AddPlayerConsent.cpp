/*
 * Chooses which consent device stands behind PlayerConsent. The normal variant asks by region and
 * remembers answers; the disabled one ignores them, and the rest of the game can use the same
 * PlayerConsent interface either way.
 */
#include "platform/consent/AddPlayerConsent.h"

#include "platform/consent/DesktopConsent.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/device/IPlatformDeviceInfo.h"

namespace Vuderaz::Platform {

namespace {

// Nobody is ever asked, and nothing is known.
class DisabledPlayerConsent : public ConsentDevice {
public:
    explicit DisabledPlayerConsent(PlatformLogger logger) : logger(std::move(logger)) {}

    // Both callbacks are dropped, so PlayerConsent raises no event with this device.
    void Tell(std::function<void(DataCollectionConsentStatus)>, std::function<void()>) override {}
    bool ShouldAskForConsent() const override { return false; }
    bool IsInRegulatedRegion() const override { return false; }
    DataCollectionConsentStatus CurrentConsentStatus() const override {
        return DataCollectionConsentStatus::Unknown;
    }
    // Logs a warning and changes nothing: the status stays Unknown, which is why PlayerConsent
    // doesn't log the consent as granted.
    void GrantConsent() override { Refuse("give consent to"); }
    void RevokeConsent() override { Refuse("forbid"); }
    void ResetConsent() override {}

private:
    void Refuse(const char* wish) const {
        logger.LogWarning(
            "[PlayerConsent] Tried to {0} data collection, but PlayerConsent is disabled due to custom "
            "IAnalytics instance.",
            wish);
    }

    PlatformLogger logger;
};

}  // namespace

void AddPlayerConsent(VuderazPlatform& platform) {
    platform.Add<PlayerConsent>(std::make_unique<DesktopConsent>(platform.Get<IPlatformDeviceInfo>()),
                                platform.Get<PlatformLogger>());
}

void AddDisabledPlayerConsent(VuderazPlatform& platform) {
    const auto& logger = platform.Get<PlatformLogger>();
    logger.LogWarning(
        "[PlayerConsent] Using custom IAnalytics instance, PlayerConsent will not be initialized.");
    // Still registered, so that code which gets PlayerConsent from the platform finds one.
    platform.Add<PlayerConsent>(std::make_unique<DisabledPlayerConsent>(logger), logger);
}

}  // namespace Vuderaz::Platform
