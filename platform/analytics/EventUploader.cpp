#include "platform/analytics/EventUploader.h"

#include <utility>

#include "engine/core/Clock.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform::Analytics {
namespace {

using Engine::Json;

constexpr std::chrono::seconds interval(5);
// A game that never meets its servers must not fill the memory.
constexpr std::size_t mostThatWait = 2'000;

}  // namespace

EventUploader::EventUploader(std::string appId, IPlatformNetworking& networking,
                             PlatformApplicationEvents& events, std::function<Permission()> permission)
    : appId(std::move(appId)),
      collector(networking, PlatformServiceHosts::AnalyticsHost),
      permission(std::move(permission)),
      upload(
          events, [] { return interval; }, [this] { Flush(); }) {}

void EventUploader::Dispose() {
    Flush();
    upload.Dispose();
}

void EventUploader::Add(const std::string& eventId, const TextMap& parameters, bool oneTime) {
    if (count >= mostThatWait || permission() == Permission::Denied) return;
    if (batches.empty()) BeginBatch();
    batches.back()["events"].push_back({{"event", eventId},
                                        {"time", Engine::ToISO8601String(Engine::Clock::Current().UtcNow())},
                                        {"parameters", Engine::DataWriter().Write(parameters)},
                                        {"one_time", oneTime}});
    ++count;
}

void EventUploader::SetHeader(const std::string& key, const std::string& value) {
    if (const std::string* known = headers.Find(key); known && *known == value) return;
    headers.Set(key, value);
    BeginBatch();
}

void EventUploader::BeginBatch() {
    batches.push_back(
        {{"app_id", appId}, {"headers", Engine::DataWriter().Write(headers)}, {"events", Json::array()}});
}

void EventUploader::Flush() {
    const Permission now = permission();
    if (now == Permission::Pending || count == 0) return;
    count = 0;
    for (const Json& batch : std::exchange(batches, {})) {
        if (now == Permission::Granted && !batch["events"].empty())
            collector.Ask({.route = "POST /v1/events", .body = ToJson(batch)});
    }
}

}  // namespace Vuderaz::Platform::Analytics
