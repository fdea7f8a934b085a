/*
 * Writes what is left until a deadline on a label. Initialize turns the deadline into the device's
 * time, and CountDown compares it with the clock, writes and sleeps until the next change. Both
 * Initialize and WhenEnabled stop the running routine before they start one, so two never write at
 * once.
 */
#include "liveops/view/Timer.h"

#include <algorithm>
#include <chrono>
#include <cstdint>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"

namespace VUV::Liveops::DynamicRenderer {

std::string CountdownText(Engine::TimeSpan left) {
    const std::int64_t whole = std::chrono::floor<std::chrono::seconds>(left).count();
    std::string text;
    const auto add = [&](std::int64_t count, char unit) {
        // 3605 seconds give "1h 5s", and none at all give "0s".
        if (count == 0 && unit != 's') return;
        text += (text.empty() ? "" : " ") + std::to_string(count) + unit;
    };
    // A whole year is no part of any offer.
    add(whole / 86400 % 365, 'd');
    add(whole / 3600 % 24, 'h');
    add(whole / 60 % 60, 'm');
    add(whole % 60, 's');
    return text;
}

void Timer::Initialize(Engine::DateTime newDeadline, Engine::Label& newLabel, const Countdown& countdown) {
    deadline = countdown.byOwnClock(newDeadline);
    label = newLabel;
    write = countdown.write;
    // Out of play nothing is started; WhenEnabled does it later, as the label is set by then.
    if (!IsInPlay()) return;
    StopRoutines();
    Start(CountDown());
}

void Timer::WhenEnabled() {
    StopRoutines();
    if (label) Start(CountDown());
}

Engine::Routine Timer::CountDown() {
    using namespace std::chrono;
    Engine::TimeSpan left{};
    do {
        // The second that has begun no longer counts; frames come a little late.
        left = deadline - Engine::Clock::Current().UtcNow() - milliseconds(900);
        if (label) label->SetText(write(std::max(left, Engine::TimeSpan::zero())));
        // Sleeps for the broken part of a second: with 4.3 left, 0.3.
        co_await Engine::Seconds(duration<float>(left - floor<seconds>(left)).count());
    } while (left > Engine::TimeSpan::zero());
}

}  // namespace VUV::Liveops::DynamicRenderer
