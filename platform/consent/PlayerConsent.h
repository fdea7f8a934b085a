#pragma once

#include <functional>
#include <memory>

#include "engine/async/MainThread.h"
#include "engine/core/Event.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

enum class DataCollectionConsentStatus { Unknown, NotApplicable, Granted, Denied };

// The part of the device that knows the law where the player is, and remembers what they answered.
class ConsentDevice {
public:
    virtual ~ConsentDevice() = default;

    // Those who are told may be called on any thread.
    virtual void Tell(std::function<void(DataCollectionConsentStatus)> statusChanged,
                      std::function<void()> shouldAsk) = 0;

    virtual bool ShouldAskForConsent() const = 0;
    virtual bool IsInRegulatedRegion() const = 0;
    virtual DataCollectionConsentStatus CurrentConsentStatus() const = 0;
    virtual void GrantConsent() = 0;
    virtual void RevokeConsent() = 0;
    // As if the player had never answered.
    virtual void ResetConsent() = 0;
};

// Whether the player lets the game collect data about them, and whether they have to be asked. Nothing is
// remembered here: the device is asked each time.
class PlayerConsent {
public:
    PlayerConsent(std::unique_ptr<ConsentDevice> device, PlatformLogger logger);

    bool IsConsentRequestRequired() const { return device->ShouldAskForConsent(); }
    bool IsUserInRegulatedRegion() const { return device->IsInRegulatedRegion(); }
    DataCollectionConsentStatus ConsentStatus() const { return device->CurrentConsentStatus(); }

    // What the player answered.
    void ConsentToDataCollection();
    void ForbidDataCollection();
    void ResetConsent() { device->ResetConsent(); }

    // Told of each change from now on, and at once of what is known already. On the main thread.
    using Handler = std::function<void(DataCollectionConsentStatus)>;
    Engine::Subscription WhenConsentStatusUpdated(Handler handler);
    void Unsubscribe(Engine::Subscription subscription) { events->statusUpdated.Unsubscribe(subscription); }
    Engine::Event<>& OnConsentRequestRequired() { return events->requestRequired; }

private:
    // The device may still speak when the platform is gone.
    struct Events {
        Engine::Event<DataCollectionConsentStatus> statusUpdated;
        Engine::Event<> requestRequired;
    };

    std::shared_ptr<Events> events = std::make_shared<Events>();
    std::unique_ptr<ConsentDevice> device;
    PlatformLogger logger;
};

}  // namespace Vuderaz::Platform
