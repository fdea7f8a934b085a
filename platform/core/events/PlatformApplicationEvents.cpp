/*
 * Passes on the engine's pause changes and frames as the platform's own events, the frames through
 * a component on a scene object made for this.
 */
#include "platform/core/events/PlatformApplicationEvents.h"

#include "engine/frame/AppState.h"
#include "engine/scene/World.h"

namespace Vuderaz::Platform {
namespace {

// Holds a reference to the event, so Dispose has to come before the owner is destroyed.
struct GameObserver : Engine::Component {
    explicit GameObserver(Engine::Event<>& update) : update(update) {}
    void EveryFrame() override { update(); }

    Engine::Event<>& update;
};

}  // namespace

PlatformApplicationEvents::PlatformApplicationEvents()
    : observer(Engine::World::Current().Create("PlatformApplicationEvents")),
      pauses(Engine::AppState::Current().pauseChanged.Subscribe([this](bool isPaused) {
          (isPaused ? ApplicationEnteredBackground : ApplicationEnteredForeground)();
      })) {
    observer->KeepAcrossScenes();
    observer->Add<GameObserver>(OnApplicationUpdate);
}

void PlatformApplicationEvents::Dispose() {
    Engine::AppState::Current().pauseChanged.Unsubscribe(pauses);
    // The scene object may be gone already; the pause subscription is given up either way.
    if (!observer) return;
    observer->SetActive(false);
    observer->Destroy();
}

}  // namespace Vuderaz::Platform
