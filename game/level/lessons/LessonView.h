#pragma once

#include <vector>

#include "engine/ui/Spotlight.h"
#include "game/level/lessons/LessonFinger.h"
#include "game/ui/HostBubble.h"

namespace Rivoze::Source::Match3 {

// How a lesson looks: all is dark but what it is about, the host explains, and a finger shows the move.
class LessonView : public Engine::Component {
public:
    static auto Fields() {
        using Self = LessonView;
        return Engine::Members<&Self::darkness, &Self::finger, &Self::host, &Self::upperPlace,
                               &Self::lowerPlace, &Self::touchHint>();
    }

    // The windows are areas of the world.
    template <class... Tokens>
    void Show(const std::string& text, const std::vector<Engine::Rect>& windows, const Tokens&... tokens) {
        Open(windows);
        host->Say(text, tokens...);
    }
    // What it is about has moved.
    void LookAt(const std::vector<Engine::Rect>& windows);
    void PointAt(Engine::Vec3 from, Engine::Vec3 to) { finger->Show(from, to); }
    // Any touch goes on.
    void AskForTouch() { touchHint->SetActive(true); }
    // Between two pages nothing can be touched.
    void Clear();
    // The player goes on alone.
    void StepAside();

private:
    void Open(const std::vector<Engine::Rect>& windows);
    bool IsHostInTheWayOf(const std::vector<Engine::Rect>& windows) const;
    void Darken(float opacity);

    Engine::Handle<Engine::Spotlight> darkness;
    Engine::Handle<LessonFinger> finger;
    Engine::Handle<Game::HostBubble> host;
    // Where he stands, so that he covers no window. What moves in later makes him step up.
    Engine::Handle<Engine::SceneObject> upperPlace, lowerPlace;
    Engine::Handle<Engine::SceneObject> touchHint;
};

}  // namespace Rivoze::Source::Match3
