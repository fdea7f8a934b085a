#pragma once

#include <chrono>
#include <functional>

#include "engine/core/DateTime.h"
#include "engine/core/Service.h"

namespace Engine {

using std::chrono::nanoseconds;

// The only source of time. It has several hands because play, interface and the world outside don't run
// alike: scaled game time can be slowed or stopped, unscaled time can't, and only the stopwatch and the
// calendar go on while the app sleeps. All but those two stand still within a frame.
//
// Driven by hand, a clock moves by a fixed step a frame and never looks at the machine, so that a game runs
// as fast as the processor allows and the same way every time.
class Clock : public Service<Clock> {
public:
    enum class Source { Machine, Hand };

    explicit Clock(Source source = Source::Machine);

    // Moves on to the next frame. Called by the frame loop alone.
    void BeginFrame();

    nanoseconds Scaled() const { return scaled; }
    nanoseconds ScaledStep() const { return scaledStep; }
    float DeltaSeconds() const { return Seconds(scaledStep); }
    double ScaledSeconds() const { return std::chrono::duration<double>(scaled).count(); }

    nanoseconds Unscaled() const { return unscaled; }
    nanoseconds UnscaledStep() const { return unscaledStep; }

    std::int64_t Frame() const { return frame; }

    // Since the run began, asleep or awake.
    nanoseconds Stopwatch() const;
    // Since the device was started, asleep or awake.
    nanoseconds SinceBoot() const;
    DateTime UtcNow() const;
    DateTime LocalNow() const { return ToLocal(UtcNow()); }
    DateTime ToLocal(DateTime date) const;
    DateTime ToUtc(DateTime date) const;

    // 0 stops the game, 2 doubles its pace.
    float timeScale = 1;

    // The machine was busy with something that is no part of the game, such as reading pictures: what moves
    // goes on from where it was, and doesn't jump.
    void LeaveOut(nanoseconds pause) { lastFrameAt += pause; }

    // Skips what is left of a frame's time, so that the next one can begin at once.
    void SkipToNextFrame();

    // For clocks driven by hand.
    bool IsDrivenByHand() const { return source == Source::Hand; }
    void SetFrameStep(nanoseconds step) { handStep = step; }
    void SetUtcNow(DateTime now);
    void SetZoneOffset(TimeSpan offset);
    // The app is put away for a while: frames stop, the world goes on.
    void Sleep(nanoseconds duration) { handStopwatch += duration; }

    static constexpr nanoseconds frameAt60Hz{16'666'667};
    // A frame never counts for more, however long the machine was busy, so that nothing jumps past its end.
    static constexpr nanoseconds longestStep{333'333'333};

private:
    static float Seconds(nanoseconds span) { return std::chrono::duration<float>(span).count(); }
    nanoseconds MachineStopwatch() const;

    Source source;
    nanoseconds scaled{}, scaledStep{}, unscaled{}, unscaledStep{};
    std::int64_t frame = 0;

    nanoseconds machineStart{}, lastFrameAt{};

    nanoseconds handStep = frameAt60Hz;
    nanoseconds handStopwatch{};
    DateTime handStart;
    std::function<TimeSpan(DateTime utc)> zoneOffset;
};

}  // namespace Engine
