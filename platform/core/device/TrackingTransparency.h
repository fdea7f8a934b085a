#pragma once

#include <functional>
#include <string>

#include "engine/async/Task.h"
#include "engine/core/Event.h"

namespace Vuderaz::Platform {

class PlatformThreading;

enum class TrackingTransparencyStatus { Pending, Granted, Denied };

// Whether the player lets advertisers recognise the device, and the identifier by which they would.
class TrackingTransparency {
public:
    using Handler = std::function<void(TrackingTransparencyStatus)>;

    // Asks the device for its advertising identifier, which takes a while. Without one the player has said
    // no.
    TrackingTransparency(const PlatformThreading& threading, std::function<std::string()> getAdId);
    void Dispose() { cancellation.Cancel(); }

    TrackingTransparencyStatus Status() const { return status; }
    // All noughts unless the player agreed.
    const std::string& AdvertisementId() const;

    // Asks the player again, where a device has a dialog for it. Here they change their mind each time.
    void ShowPopup();

    // Called once, with what the player decided: inside this call when that is known already.
    Engine::Subscription WhenStatusResolved(Handler handler);
    void Unsubscribe(Engine::Subscription subscription) { waiting.Unsubscribe(subscription); }

private:
    Engine::Task<> Ask(const PlatformThreading& threading, std::function<std::string()> getAdId,
                       Engine::Cancellation disposed);

    TrackingTransparencyStatus status = TrackingTransparencyStatus::Pending;
    std::string advertisementId;
    Engine::Event<TrackingTransparencyStatus> waiting;
    Engine::CancellationSource cancellation;
};

}  // namespace Vuderaz::Platform
