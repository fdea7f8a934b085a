#include "platform/analytics/EventUploader.h"

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform::Analytics {
namespace {

using Engine::Task;

constexpr std::chrono::seconds interval(5);
// A game that never meets its servers must not fill the memory.
constexpr std::size_t mostThatWait = 2'000, mostInABatch = 200;

// It would be the same with every further try.
bool IsRefusedForGood(const Exception& error) {
    const auto* refusal = Engine::ErrorAs<ServiceError>(error);
    return refusal && (refusal->code == 400 || refusal->code == 413);
}

}  // namespace

EventUploader::EventUploader(std::string appId, FilePersistency kept, IPlatformNetworking& networking,
                             PlatformApplicationEvents& events, std::function<Permission()> permission)
    : appId(std::move(appId)),
      file(std::move(kept)),
      collector(networking, PlatformServiceHosts::AnalyticsHost),
      permission(std::move(permission)),
      batches(file.Read<std::vector<Batch>>().value_or(std::vector<Batch>())),
      upload(
          events, [] { return interval; }, [this] { Flush(); }) {}

void EventUploader::Dispose() {
    upload.Dispose();
    Save();
}

void EventUploader::Add(const std::string& eventId, const TextMap& parameters, bool oneTime) {
    if (permission() == Permission::Denied || Count() >= mostThatWait) return;
    const bool isOnItsWay = isSending && batches.size() == 1;
    if (batches.empty() || isOnItsWay || batches.back().headers != headers ||
        batches.back().events.size() >= mostInABatch)
        batches.push_back({appId, headers});
    batches.back().events.push_back({{"event", eventId},
                                     {"time", Engine::ToISO8601String(Engine::Clock::Current().UtcNow())},
                                     {"parameters", Engine::DataWriter().Write(parameters)},
                                     {"one_time", oneTime}});
}

std::size_t EventUploader::Count() const {
    std::size_t count = 0;
    for (const Batch& batch : batches) count += batch.events.size();
    return count;
}

void EventUploader::Flush() {
    if (!isSending && permission() != Permission::Pending) Send();
}

// Ends as cancelled with the platform, and so never touches an uploader that is gone.
Task<> EventUploader::Send() {
    isSending = true;
    while (!batches.empty()) {
        if (permission() == Permission::Granted) {
            const Task<Result<>> asking =
                collector.Ask({.route = "POST /v1/events", .body = ToJson(batches.front())});
            const Result<> taken = co_await asking;
            if (!taken && !IsRefusedForGood(taken.error())) break;
        }
        batches.erase(batches.begin());
    }
    isSending = false;
}

void EventUploader::Save() const {
    if (batches.empty() || permission() == Permission::Denied) return file.Delete();
    if (const Result<> written = file.Write(batches); !written)
        Engine::LogWarning("[Analytics] Events can't be kept: " + Engine::Describe(written.error()));
}

}  // namespace Vuderaz::Platform::Analytics
