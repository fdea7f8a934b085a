#include "localization/time/SafeDateTime.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/frame/AppState.h"
#include "engine/storage/PreferenceStore.h"
#include "localization/time/HttpClock.h"
#include "localization/time/NtpClock.h"

namespace Vuderaz::Services {
namespace {

using Engine::Clock;
using Engine::DateTime;
using Engine::PreferenceStore;

constexpr std::string_view serverOffsetKey = "SafeDateTime_ServerOffset";
constexpr std::string_view latestValidTimeKey = "SafeDateTime_LatestValidTime";
constexpr std::chrono::minutes lastValidTimeThreshold{10};

}  // namespace

void SafeDateTime::WhenCreated() {
    Singleton::WhenCreated();
    SetServers({});
    const PreferenceStore& preferences = PreferenceStore::Current();
    const std::optional<DateTime> stored = Engine::ParseDate(preferences.Get(latestValidTimeKey, ""));
    lastValidTime = stored ? Clock::Current().ToUtc(*stored) : Clock::Current().UtcNow();
    if (dateChangedDetector.IsDateSameSinceLastValidation())
        Trust(Engine::ParseTimeSpan(preferences.Get(serverOffsetKey, "")));
    SaveLastValidTime();
    Engine::AppState::Current().pauseChanged.Subscribe(Engine::Handle(*this),
                                                       [this](bool pausing) { WhenPaused(pausing); });
}

void SafeDateTime::SetServers(const TimeServers& servers) {
    clocks.clear();
    clocks.push_back(std::make_unique<NtpClock>(servers.ntp));
    clocks.push_back(std::make_unique<HttpClock>(servers.http));
    if (isWaitingForClock) SyncClock();
}

void SafeDateTime::FirstFrame() {
    CheckTime();
    SyncClock();
}

void SafeDateTime::SyncClock() {
    isWaitingForClock = true;
    for (const auto& clock : clocks) clock->Sync();
}

void SafeDateTime::EveryFrame() {
    for (std::size_t i = 0; i < clocks.size() && isWaitingForClock; ++i) {
        if (const std::optional<DateTime> time = clocks[i]->GetServerTime()) TakeUp(*time);
    }
    if (serverOffset && Now() - lastValidTime > lastValidTimeThreshold) SaveLastValidTime();
}

void SafeDateTime::TakeUp(DateTime serverTime) {
    isWaitingForClock = false;
    Trust(serverTime - Clock::Current().UtcNow());
    PreferenceStore::Current().Set(serverOffsetKey, Engine::FormatTimeSpan(*serverOffset));
    dateChangedDetector.ValidateDate();
    SaveLastValidTime();
}

// Whoever turns the clock while the game is put away gets no new answer at once: time stands still until the
// game is put away once more, or started anew.
void SafeDateTime::WhenPaused(bool pausing) {
    if (!pausing) {
        if (!serverOffset) SyncClock();
        CheckTime();
    }
    SaveLastValidTime();
}

void SafeDateTime::CheckTime() {
    if (!dateChangedDetector.IsDateSameSinceLastValidation()) Trust({});
}

void SafeDateTime::Trust(std::optional<Engine::TimeSpan> offset) {
    const bool wasValidated = Validated();
    serverOffset = offset;
    if (Validated() != wasValidated) OnValidationChanged(Validated());
}

void SafeDateTime::InvalidateCache() {
    for (const std::string_view key : {serverOffsetKey, latestValidTimeKey})
        PreferenceStore::Current().Delete(key);
}

void SafeDateTime::SaveLastValidTime() {
    if (!serverOffset) return;
    lastValidTime = Now();
    PreferenceStore::Current().Set(latestValidTimeKey,
                                   Engine::FormatDate(lastValidTime, "yyyy-MM-ddTHH:mm:ss.fffffffK"));
}

DateTime SafeDateTime::Now() const {
    return serverOffset ? Clock::Current().UtcNow() + *serverOffset : lastValidTime;
}

}  // namespace Vuderaz::Services
