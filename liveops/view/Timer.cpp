#include "liveops/view/Timer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdint>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"

namespace VUV::Liveops::DynamicRenderer {

std::string CountdownText(double seconds) {
    const auto whole = static_cast<std::int64_t>(std::max(0.0, seconds));
    std::string text;
    const auto add = [&](std::int64_t count, char unit) {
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

void Timer::Initialize(Engine::DateTime newDeadline, Engine::Label& newLabel) {
    deadline = newDeadline;
    label = newLabel;
    if (!IsInPlay()) return;
    StopRoutines();
    Start(CountDown());
}

void Timer::WhenEnabled() {
    StopRoutines();
    if (label) Start(CountDown());
}

Engine::Routine Timer::CountDown() {
    double left = 0;
    do {
        const Engine::TimeSpan span = deadline - Engine::Clock::Current().UtcNow();
        // The second that has begun no longer counts; frames come a little late.
        left = std::chrono::duration<double>(span).count() - 0.9;
        if (label) label->SetText(CountdownText(left));
        co_await Engine::Seconds(static_cast<float>(left - std::floor(left)));
    } while (left > 0);
}

}  // namespace VUV::Liveops::DynamicRenderer
