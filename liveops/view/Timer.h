#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

namespace VUV::Liveops::DynamicRenderer {

// "1d 2h 3m 4s", without what is 0 but for the seconds.
std::string CountdownText(double seconds);

// Writes once a second how long an offer still lasts. One that was hidden knows the time when it comes back.
class Timer final : public Engine::Component {
public:
    // The deadline in UTC.
    void Initialize(Engine::DateTime deadline, Engine::Label& label);

    void WhenEnabled() override;

private:
    Engine::Routine CountDown();

    Engine::DateTime deadline;
    Engine::Handle<Engine::Label> label;
};

}  // namespace VUV::Liveops::DynamicRenderer
