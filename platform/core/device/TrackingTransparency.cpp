#include "platform/core/device/TrackingTransparency.h"

#include "platform/core/PlatformThreading.h"

namespace Vuderaz::Platform {

// Fetches the advertising identifier on a background thread and derives the player's decision from
// it. Until the answer comes the status is Pending and handlers wait; afterwards they are called
// at once.
TrackingTransparency::TrackingTransparency(const PlatformThreading& threading,
                                           std::function<std::string()> getAdId) {
    Ask(threading, std::move(getAdId), cancellation.Token());
}

Engine::Task<> TrackingTransparency::Ask(const PlatformThreading& threading,
                                         std::function<std::string()> getAdId,
                                         Engine::Cancellation disposed) {
    const Engine::Task<std::string> asking =
        threading.Dispatch(std::move(getAdId), ThreadType::Background, disposed);
    const std::string answer = co_await asking;
    // Once disposed, this leaves before any member is touched: the status stays Pending and nobody
    // waiting is called.
    disposed.ThrowIfRequested();
    const bool isBlank = answer.find_first_not_of(" \t\r\n") == answer.npos;
    if (!isBlank) advertisementId = answer;
    status = isBlank ? TrackingTransparencyStatus::Denied : TrackingTransparencyStatus::Granted;
    // The status is set first, so a handler that asks for it sees the decision. Clearing
    // afterwards keeps each call to one.
    waiting(status);
    waiting.Clear();
}

const std::string& TrackingTransparency::AdvertisementId() const {
    static const std::string nobody = "00000000-0000-0000-0000-000000000000";
    // ShowPopup can grant where no identifier was found, hence the second condition.
    const bool isKnown = status == TrackingTransparencyStatus::Granted && !advertisementId.empty();
    return isKnown ? advertisementId : nobody;
}

void TrackingTransparency::ShowPopup() {
    using Status = TrackingTransparencyStatus;
    // A change made now would be overwritten when Ask gets its answer.
    if (status == Status::Pending) return;
    status = status == Status::Granted ? Status::Denied : Status::Granted;
}

Engine::Subscription TrackingTransparency::WhenStatusResolved(Handler handler) {
    if (status == TrackingTransparencyStatus::Pending) return waiting.Subscribe(std::move(handler));
    handler(status);
    return 0;
}

}  // namespace Vuderaz::Platform
