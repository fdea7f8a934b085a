/*
 * Works out when the device was started, as the clock's time less the time since boot, and
 * compares that with the moment last noted. ValidateDate stores the moment in the preferences, so
 * the check also works in a later run.
 */
#include "localization/time/DateChangedDetector.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/storage/PreferenceStore.h"

namespace Vuderaz::Services {
namespace {

using Engine::DateTime;

constexpr std::string_view safeDateTimeBootKey = "SafeDateTimeBoot";
constexpr std::chrono::seconds threshold{10};

}  // namespace

DateChangedDetector::DateChangedDetector()
    : lastTrustableBootTime(Engine::ParseDate(Engine::PreferenceStore::Current().Get(safeDateTimeBootKey, ""))
                                .value_or(DateTime())) {}

void DateChangedDetector::ValidateDate() {
    lastTrustableBootTime = GetUtcBootTime();
    Engine::PreferenceStore::Current().Set(safeDateTimeBootKey,
                                           Engine::FormatDate(lastTrustableBootTime, "MM/dd/yyyy HH:mm:ss"));
}

bool DateChangedDetector::IsDateSameSinceLastValidation() const {
    // Differences either way count, and exactly 10 seconds is already too much. Started at 08:00
    // and asked at 10:00, it gives 08:00; with the clock put on to 11:00 it gives 09:00.
    return std::chrono::abs(GetUtcBootTime() - lastTrustableBootTime) < threshold;
}

DateTime DateChangedDetector::GetUtcBootTime() {
    const Engine::Clock& clock = Engine::Clock::Current();
    return clock.UtcNow() - std::chrono::floor<Engine::TimeSpan>(clock.SinceBoot());
}

}  // namespace Vuderaz::Services
