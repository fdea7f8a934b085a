#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animated.h"
#include "engine/animation/TimelineTrack.h"
#include "engine/scene/DataEvent.h"

namespace Engine {

// Plays a scene that was laid out in time: "timelines/NAME.json". Paths lead from its object.
//
//     { "moves":  { "Panel": { "Y": [[0, -400], [0.4, 0, "OutBack"]] } },
//       "active": { "Rays": [0.5, 3], "Button": [2] },
//       "states": { "Host": [[0, "Wave"], [2, "Idle"]] },
//       "calls":  [[0.5, ":PlaySfx=sfx_ui_reward"], [3, "Host:Leave"]],
//       "length": 4 }
//
// It moves objects as an animator's clip does, shows them from a time on or until another one, plays states
// of their animators, and calls operations. Without a length it is as long as all that it holds. Members with
// a capital are tracks of other kinds, one or a list of them.
class Timeline : public Component, public Animated {
public:
    static auto Fields() {
        return Members<&Timeline::timeline, &Timeline::playsWhenShown, &Timeline::unscaled,
                       &Timeline::stopped>();
    }
    static auto Operations() { return Members<&Timeline::Play, &Timeline::Pause, &Timeline::Stop>(); }

    // Begins, or goes on where it was paused. One that has ended begins anew.
    void Play();
    void Pause();
    // Back to its beginning.
    void Stop();

    bool IsPlaying() const { return isPlaying; }
    float Time() const { return static_cast<float>(time); }
    // What lies between is skipped; what was called after this moment is called again.
    void SetTime(float seconds);
    float Duration();
    void SetTimeline(const std::string& name);
    // What is wrong with its data, or nothing: asked of every template by a test.
    std::string Fault();

    // Raised each time it stops: at its end, by `Stop`, or because its object was hidden. Never inside
    // `Play`, so that a listener may play it again.
    DataEvent stopped;

    void Advance(float seconds) override;

    void WhenEnabled() override;
    void WhenDisabled() override;
    void WhenDestroyed() override { Unload(); }

private:
    struct Call {
        float at = 0;
        DataEvent event;
    };
    class Reader;

    void Load();
    void Unload();
    void Show();
    void MakeCalls();
    void End();
    bool IsAtRest() const override { return !isPlaying; }

    std::string timeline;
    bool playsWhenShown = false;

    bool isLoaded = false;
    float length = 0;
    // Whoever calls them holds them, since one may hide the timeline's own object, which unloads them.
    std::shared_ptr<std::vector<TimelineTracks::Track>> tracks;
    std::vector<Call> calls;

    // Its tracks have begun; it may be paused.
    bool isUnderWay = false;
    bool isPlaying = false;
    double time = 0;
    std::size_t nextCall = 0;
    std::uint32_t jumps = 0;
};

}  // namespace Engine
