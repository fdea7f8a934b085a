#pragma once

#include <functional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

namespace VUV::Liveops::DynamicRenderer {

// "1d 2h 3m 4s", without what is 0 but for the seconds.
std::string CountdownText(Engine::TimeSpan left);

// How a game counts down, so that offers do as all else in it.
struct Countdown {
    // What the device's clock shows at a moment that the servers have named: it may have been turned.
    std::function<Engine::DateTime(Engine::DateTime)> byOwnClock = [](Engine::DateTime moment) {
        return moment;
    };
    std::function<std::string(Engine::TimeSpan)> write = CountdownText;
};

// Writes once a second how long an offer still lasts. One that was hidden knows the time when it comes back.
class Timer final : public Engine::Component {
public:
    // The deadline in UTC, as the servers mean it.
    void Initialize(Engine::DateTime deadline, Engine::Label& label, const Countdown& countdown);

    void WhenEnabled() override;

private:
    Engine::Routine CountDown();

    Engine::DateTime deadline;  // by the device's clock
    Engine::Handle<Engine::Label> label;
    std::function<std::string(Engine::TimeSpan)> write;
};

}  // namespace VUV::Liveops::DynamicRenderer
