/*
 * Tells the time of a run, either from the machine or by hand in fixed steps. BeginFrame works out
 * the frame's steps, which stand until its next call, while the stopwatch and the calendar are
 * worked out anew each time they are asked. `handStopwatch` is added in both modes, so time that
 * was skipped or slept counts on a machine's clock as well.
 */
#include "engine/core/Clock.h"

#include <ctime>

#include <algorithm>

namespace Engine {
namespace {

TimeSpan MachineZoneOffset(DateTime utc) {
    const std::time_t seconds = utc.UnixSeconds();
    std::tm local{};
    // The machine may have been taken elsewhere since.
    tzset();
    localtime_r(&seconds, &local);
    return std::chrono::seconds(local.tm_gmtoff);
}

}  // namespace

Clock::Clock(Source source) : source(source) {
    if (source == Source::Machine) {
        zoneOffset = MachineZoneOffset;
        machineStart = MachineStopwatch();
    } else {
        // Any fixed day will do; a Monday morning keeps weekly events at their start.
        handStart = DateTime::FromDate(2026, 1, 5, std::chrono::hours(9));
        zoneOffset = [](DateTime) { return TimeSpan{}; };
    }
}

void Clock::BeginFrame() {
    if (source == Source::Hand) {
        unscaledStep = handStep;
        handStopwatch += handStep;
    } else {
        const nanoseconds now = Stopwatch();
        // The first frame has no earlier one to measure from.
        unscaledStep = frame == 0 ? frameAt60Hz : now - lastFrameAt;
        lastFrameAt = now;
    }
    ++frame;
    unscaled += unscaledStep;
    const double wanted = static_cast<double>(unscaledStep.count()) * timeScale;
    const double longest = static_cast<double>(longestStep.count());
    // At the usual pace the step isn't converted through a double and stays exact. A frame of 0.5
    // seconds counts as 0.333, or as 0.25 when slowed to half.
    scaledStep = timeScale == 1 ? std::min(unscaledStep, longestStep)
                                : nanoseconds(static_cast<std::int64_t>(std::clamp(wanted, 0.0, longest)));
    scaled += scaledStep;
}

void Clock::SkipToNextFrame() {
    // 10 milliseconds into a frame this adds 6.67; a frame whose time is already over adds
    // nothing.
    if (source == Source::Machine)
        handStopwatch += std::max(frameAt60Hz - (Stopwatch() - lastFrameAt), nanoseconds::zero());
}

nanoseconds Clock::MachineStopwatch() const {
    timespec now{};
    // Unlike CLOCK_MONOTONIC, this one goes on while the device sleeps.
    clock_gettime(CLOCK_BOOTTIME, &now);
    return std::chrono::seconds(now.tv_sec) + nanoseconds(now.tv_nsec);
}

nanoseconds Clock::Stopwatch() const {
    return handStopwatch + (source == Source::Hand ? nanoseconds::zero() : MachineStopwatch() - machineStart);
}

nanoseconds Clock::SinceBoot() const {
    return handStopwatch + (source == Source::Hand ? nanoseconds::zero() : MachineStopwatch());
}

DateTime Clock::UtcNow() const {
    const auto slept = std::chrono::floor<TimeSpan>(handStopwatch);
    if (source == Source::Hand) return handStart + slept;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime::FromUnix(std::chrono::floor<TimeSpan>(now)) + slept;
}

// Takes off what was slept, as UtcNow adds it again.
void Clock::SetUtcNow(DateTime now) { handStart = now - std::chrono::floor<TimeSpan>(handStopwatch); }

void Clock::SetZoneOffset(TimeSpan offset) {
    zoneOffset = [offset](DateTime) { return offset; };
}

DateTime Clock::ToLocal(DateTime date) const {
    if (date.kind == DateTimeKind::Local) return date;
    return {date.sinceYearOne + zoneOffset(date), DateTimeKind::Local};
}

DateTime Clock::ToUtc(DateTime date) const {
    if (date.kind == DateTimeKind::Utc) return date;
    // The offset belongs to the instant, which is only known once the offset is: two looks settle it.
    const DateTime guess{date.sinceYearOne - zoneOffset(date), DateTimeKind::Utc};
    // Where +1 turns to +2 at 01:00 UTC, local 01:30 is first taken for +2 and guessed as 23:30
    // the day before; there +1 holds, which gives 00:30.
    return {date.sinceYearOne - zoneOffset(guess), DateTimeKind::Utc};
}

}  // namespace Engine
