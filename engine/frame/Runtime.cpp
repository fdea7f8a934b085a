/*
 * Builds the parts of the engine and lays out the order in which they work within a frame. The
 * constructor registers component types and adds each part's work to a phase, and from then on
 * RunFrame drives everything through the frame loop. The steps hold a pointer to this runtime, so
 * it must stay where it was built. RunFor and EnterScene run whole frames and are meant for
 * callers outside of one.
 */
#include "engine/frame/Runtime.h"

#include <cmath>

#include "engine/animation/AnimationComponents.h"
#include "engine/audio/SoundDevice.h"
#include "engine/draw/DrawComponents.h"
#include "engine/physics/PhysicsComponents.h"
#include "engine/text/TextComponents.h"
#include "engine/ui/UiComponents.h"
#include "engine/ui/tween/TweenComponents.h"

namespace Engine {

// A sound device is opened only when the machine's clock drives the game; with another source the
// mixer gets none.
Runtime::Runtime(RuntimeOptions options)
    : clock(options.clock),
      content(std::move(options.content)),
      files(options.store),
      preferences(options.store),
      sound(options.clock == Clock::Source::Machine ? OpenSoundDevice() : nullptr) {
    RegisterAnimationComponents(componentTypes);
    RegisterDrawComponents(componentTypes);
    RegisterPhysicsComponents(componentTypes);
    RegisterTextComponents(componentTypes);
    RegisterUiComponents(componentTypes);
    Dired::VFX::UITWeen::RegisterTweenComponents(componentTypes, timelineTracks);
    world.SetSceneBuilder([this](const std::string& name) { templates.BuildScene(name); });
    app.pauseChanged.Subscribe([this](bool isPaused) { sound.SetAwake(!isPaused); });

    // Steps of one phase run in the order they are added: the clock moves first, so input and
    // waits already see the new time.
    frame.Add(Phase::time, "clock", [this] { clock.BeginFrame(); });
    frame.Add(Phase::time, "input", [this] { input.BeginFrame(); });
    frame.Add(Phase::time, "waits", [this] { waits.Run(WaitPhase::Time); });
    frame.Add(Phase::arrivals, "arrivals", [this] { arrivals.Run(); });
    frame.Add(Phase::physics, "fixed steps", [this] { RunFixedSteps(); });
    frame.Add(Phase::update, "interface", [this] { interface.Run(); });
    frame.Add(Phase::update, "components", [this] { world.RunUpdate(); });
    frame.Add(Phase::delayedActions, "delayed actions", [this] { delayedActions.Run(); });
    frame.Add(Phase::routines, "waits", [this] { waits.Run(WaitPhase::Routines); });
    frame.Add(Phase::tweens, "tweens", [this] { tweens.Run(); });
    frame.Add(Phase::animators, "animators", [this] { animators.Run(); });
    frame.Add(Phase::lateUpdate, "components", [this] { world.RunLateUpdate(); });
    frame.Add(Phase::lateUpdate, "sound", [this] { sound.Run(); });
    frame.Add(Phase::endOfFrame, "waits", [this] { waits.Run(WaitPhase::EndOfFrame); });
    // Waits for the end of the frame have run by now, so they still find the doomed objects.
    frame.Add(Phase::endOfFrame, "destroyed objects", [this] { world.DestroyDoomed(); });
    frame.Add(Phase::endOfFrame, "scene changes", [this] { world.ChangeScenes(); });
    frame.Add(Phase::endOfFrame, "stored values", [this] { preferences.Commit(); });
}

Runtime::~Runtime() {
    // Tasks under way unwind while all that they may touch still stands.
    waits.CancelAll();
    web.CancelAll();
    // Members go in reverse order, which would destroy the world before the waits. Hence the tasks
    // are cancelled by hand first, and the world is emptied after them.
    world.Clear();
}

void Runtime::RunFixedSteps() {
    physicsTime += clock.ScaledStep();
    // Time left over is carried on: a frame of 50 ms makes two steps of 20 ms and leaves 10, and
    // one of 16 ms then makes one step and leaves 6. A short frame may make none.
    while (physicsTime >= fixedStep) {
        physicsTime -= fixedStep;
        world.RunFixedStep();
        waits.Run(WaitPhase::FixedStep);
    }
}

void Runtime::RunFor(double seconds) {
    // 0.51 seconds are 30.6 frames and become 31. The small amount taken off keeps a rounding
    // error just above a whole number from costing another frame.
    const auto frames = static_cast<std::int64_t>(std::ceil(seconds * 60 - 1e-6));
    for (std::int64_t i = 0; i < frames; ++i) RunFrame();
}

void Runtime::EnterScene(std::string_view name) {
    const std::shared_ptr<SceneLoad> load = world.LoadScene(name);
    while (!load->IsDone()) RunFrame();
    load->Done().Get();
}

}  // namespace Engine
