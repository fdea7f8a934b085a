#include "game/ui/GenericTimer.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "localization/Localizer.h"

namespace Game {

using Engine::Format;
using Engine::TimeSpan;
using Vuderaz::Localization::Localizer;
using namespace std::chrono;

namespace {

// The two largest units, and how the smaller of them is written.
std::string InLetters(TimeSpan span, const char* smaller) {
    const auto whole = floor<days>(span);
    const hh_mm_ss time(floor<seconds>(span - whole));
    const auto hour = time.hours().count(), minute = time.minutes().count();
    const std::string second = Format(smaller, time.seconds().count());
    if (span >= days(1)) return Localizer::Localize("days_and_hours", whole.count(), Format(smaller, hour));
    if (span >= hours(1)) return Format("{0}h {1}m", hour, Format(smaller, minute));
    if (span >= minutes(1)) return Format("{0}m {1}s", minute, second);
    return second + "s";
}

}  // namespace

void GenericTimer::Setup(Engine::DateTime end, std::function<void()> onTimerFinish) {
    onFinish = std::move(onTimerFinish);
    Setup(end);
}

void GenericTimer::Setup(Engine::DateTime end) {
    endTime = end;
    Stop();
    RefreshTimer();
}

TimeSpan GenericTimer::TimeLeft() const {
    return std::max(endTime - Engine::Clock::Current().UtcNow(), TimeSpan::zero());
}

void GenericTimer::RefreshTimer() {
    const TimeSpan left = TimeLeft();
    if (timerText) timerText->SetText(Written(left));
    if (left > TimeSpan::zero()) return After(1, [this] { RefreshTimer(); });
    if (onFinish) onFinish();
}

std::string GenericTimer::Written(TimeSpan left) const {
    switch (timerType) {
        case TimerType::Colon: return TimeSpanColon(left);
        case TimerType::Short: return TimeSpanShort(left);
        default: return TimeSpanLetters(left);
    }
}

std::string GenericTimer::TimeSpanLetters(TimeSpan span) { return InLetters(span, "{0:D2}"); }

std::string GenericTimer::TimeSpanShort(TimeSpan span) { return InLetters(span, "{0}"); }

std::string GenericTimer::TimeSpanColon(TimeSpan span) {
    const auto whole = floor<days>(span);
    const hh_mm_ss time(floor<seconds>(span - whole));
    const auto hour = time.hours().count(), minute = time.minutes().count();
    const auto second = time.seconds().count();
    if (span >= days(1)) return Format("{0:D2}:{1:D2}:{2:D2}", whole.count(), hour, minute);
    if (span >= hours(1)) return Format("{0:D2}:{1:D2}:{2:D2}", hour, minute, second);
    return Format("{0:D2}:{1:D2}", minute, second);
}

}  // namespace Game
