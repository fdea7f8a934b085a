/*
 * Puts events into an outbox together with the common headers, and sends them at five-second
 * intervals.
 */
#include "platform/analytics/EventUploader.h"

#include "engine/core/Clock.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform::Analytics {

// The outbox's check asks the member through `this`, because the parameter of that name has been
// moved away.
EventUploader::EventUploader(const std::string& appId, FilePersistency file, IPlatformNetworking& networking,
                             PlatformApplicationEvents& events, std::function<Permission()> permission)
    : head{{"app_id", appId}, {"headers", Engine::Json::object()}},
      permission(std::move(permission)),
      outbox(std::move(file), networking,
             {PlatformServiceHosts::AnalyticsHost, "POST /v1/events", /*entries=*/"events"},
             [this] { return this->permission() == Permission::Granted; }),
      upload(
          events, [] { return std::chrono::seconds(5); }, [this] { Flush(); }) {}

// Regular uploads stop before the last save.
void EventUploader::Dispose() {
    upload.Dispose();
    Save();
}

void EventUploader::Add(const std::string& eventId, const TextMap& parameters, bool oneTime) {
    // Pending events are still taken, as consent may come later; only denial or a full outbox
    // drops them.
    if (permission() == Permission::Denied || outbox.IsFull()) return;
    outbox.Add(head, {{"event", eventId},
                      {"time", Engine::ToISO8601String(Engine::Clock::Current().UtcNow())},
                      {"parameters", Engine::DataWriter().Write(parameters)},
                      {"one_time", oneTime}});
}

}  // namespace Vuderaz::Platform::Analytics
