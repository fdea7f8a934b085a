#pragma once

#include <functional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace Game {

// A label that counts down to a moment.
class GenericTimer : public Engine::Component {
public:
    enum class TimerType { Letters, Colon, Short };

    static auto Fields() { return Engine::Members<&GenericTimer::timerText, &GenericTimer::timerType>(); }

    // Shows the time left at once, then every second. Without an action the earlier one stays.
    void Setup(Engine::DateTime end, std::function<void()> onTimerFinish);
    void Setup(Engine::DateTime end);
    void Stop() { DropDelayed(); }

    // Never below zero.
    Engine::TimeSpan TimeLeft() const;
    bool IsFinished() const { return TimeLeft() == Engine::TimeSpan::zero(); }

    // "3d 05h", "5h 07m", "7m 05s", "09s"
    static std::string TimeSpanLetters(Engine::TimeSpan span);
    // "3d 5h", "5h 7m", "7m 5s", "9s": where there is little room
    static std::string TimeSpanShort(Engine::TimeSpan span);
    // "03:05:07" of days, hours and minutes, or of hours, minutes and seconds; "07:09"
    static std::string TimeSpanColon(Engine::TimeSpan span);

private:
    void RefreshTimer();
    std::string Written(Engine::TimeSpan left) const;

    Engine::Handle<Engine::Label> timerText;
    TimerType timerType = TimerType::Letters;
    Engine::DateTime endTime;
    std::function<void()> onFinish;
};

}  // namespace Game
