#include "game/scenes/Transition.h"

#include "engine/core/Clock.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Canvas.h"

namespace Rivoze::Source {

using Engine::Clock;
using Engine::Color;
using Engine::Routine;
using Engine::SceneObject;

void Transition::Begin(const std::string& level, float duration, Color fadeColor,
                       const std::string& picture) {
    if (underWay) return;
    SceneObject& cover = Engine::World::Current().Create("Transition");
    auto& canvas = cover.Add<Engine::Canvas>();
    // Over whatever the next scene shows.
    canvas.layer = Engine::Canvas::interfaceLayer + 1;
    cover.KeepAcrossScenes();
    auto& transition = cover.Add<Transition>();
    if (!picture.empty()) transition.picture = Engine::Template<Engine::CanvasGroup>(picture).Make(&cover);
    SceneObject& color = Engine::World::Current().Create("Color");
    color.SetParent(&cover, false);
    transition.color = color.Add<Engine::Image>();
    transition.color->takesHits = true;
    transition.color->GetRect().Fill();
    underWay = transition;
    transition.Start(transition.RunFade(level, duration, fadeColor));
}

Routine Transition::RunFade(std::string level, float duration, Color fadeColor) {
    // Its picture comes out of the colour when that hides all, and goes back into it before anything else is
    // seen.
    const float hidden = picture ? 0.7f : 1;
    const auto show = [&](float share) {
        const float seen = picture ? Engine::Clamp01((share - hidden) / (1 - hidden)) : 0;
        if (picture) picture->alpha = seen > 0 ? 1 : 0;
        color->SetColor(fadeColor.WithAlpha(fadeColor.a * (seen > 0 ? 1 - seen : share / hidden)));
    };
    const float halfDuration = duration / 2;
    for (float time = 0; time < halfDuration;) {
        time += Clock::Current().DeltaSeconds();
        show(time / halfDuration);
        co_await Engine::EndOfFrame();
    }
    show(1);
    co_await Engine::EndOfFrame();
    constexpr float secondsToLook = 1.1f;
    if (picture) co_await Engine::Seconds(secondsToLook);

    const Engine::Task<> loaded = Engine::World::Current().LoadScene(level)->Done();
    try {
        co_await loaded;
    } catch (const std::exception&) {
        // The world has told what was wrong; the screen must not stay covered.
    }
    // The new scene may lead on at once, and what can be seen of it can be pressed.
    underWay = nullptr;
    Get<Engine::Canvas>()->takesHits = false;
    // The frame after counts the time that the loading took.
    co_await Engine::Frames(2);
    for (float time = 0; time < halfDuration;) {
        time += Clock::Current().DeltaSeconds();
        show(1 - time / halfDuration);
        co_await Engine::EndOfFrame();
    }
    Object().Destroy();
}

}  // namespace Rivoze::Source
