#pragma once

#include <vector>

#include "engine/ui/Spotlight.h"
#include "game/level/lessons/LessonFinger.h"
#include "game/ui/HostBubble.h"

namespace Rivoze::Source::Match3 {

// How the host tells a page.
struct HostManner {
    // As his figure's gestures are called.
    enum class Gesture { Talk, Idle, Clap, GrantReward } gesture = Gesture::Talk;
    enum class Place { Bottom, Center, Top } place = Place::Bottom;
    // How much room his words need.
    enum class Size { Small, Medium, Large } size = Size::Small;
};

// How a lesson looks: all is dark but what it is about, the host explains, and a finger shows the move.
class LessonView : public Engine::Component {
public:
    static auto Fields() {
        using Self = LessonView;
        return Engine::Members<&Self::darkness, &Self::finger, &Self::host, &Self::figure, &Self::bubble,
                               &Self::places, &Self::touchHint>();
    }

    // Of the next page only.
    void SetManner(HostManner newManner) { manner = newManner; }
    template <class... Tokens>
    void Show(const std::string& text, const Engine::Lit& lit, const Tokens&... tokens) {
        Open(lit);
        host->Say(text, tokens...);
    }
    void PointAt(Engine::Vec3 from, Engine::Vec3 to) { finger->Show(from, to); }
    void PointAt(const Engine::SceneObject& button) { finger->PointAt(button); }
    // Ends with a touch anywhere. One that comes while something hides the page is meant for that.
    Engine::Routine AwaitTouch();
    // Between two pages nothing can be touched.
    void Clear();
    // The player goes on alone.
    void StepAside();

    void WhenCreated() override;
    void EveryFrame() override;

private:
    void Open(const Engine::Lit& lit);
    void Stand(std::size_t newPlace);
    bool IsHostInTheWay() const;

    Engine::Handle<Engine::Spotlight> darkness;
    Engine::Handle<LessonFinger> finger;
    Engine::Handle<Game::HostBubble> host;
    Engine::Handle<Engine::CutOutFigure> figure;
    Engine::Handle<Engine::UiRect> bubble;
    // Where he may stand, from below. He steps up where he would cover what is in the light.
    std::vector<Engine::Handle<Engine::SceneObject>> places;
    Engine::Handle<Engine::SceneObject> touchHint;

    HostManner manner;
    std::size_t place = 0;
    float bubbleHeight = 0;
};

}  // namespace Rivoze::Source::Match3
