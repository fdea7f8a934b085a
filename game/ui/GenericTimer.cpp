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
    if (timerText)
        timerText->SetText(timerType == TimerType::Colon ? TimeSpanColon(left) : TimeSpanLetters(left));
    if (left > TimeSpan::zero()) return After(1, [this] { RefreshTimer(); });
    if (onFinish) onFinish();
}

std::string GenericTimer::TimeSpanLetters(TimeSpan span) {
    const auto whole = floor<days>(span);
    const hh_mm_ss time(floor<seconds>(span - whole));
    if (span >= days(1)) return Localizer::Localize("days_and_hours", whole.count(), time.hours().count());
    if (span >= hours(1)) return Format("{0}h {1:D2}m", time.hours().count(), time.minutes().count());
    if (span >= minutes(1)) return Format("{0}m {1:D2}s", time.minutes().count(), time.seconds().count());
    return Format("{0:D2}s", time.seconds().count());
}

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
