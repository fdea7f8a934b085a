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
    canvas.takesHits = false;
    cover.Add<Engine::Image>();
    cover.KeepAcrossScenes();
    auto& transition = cover.Add<Transition>();
    if (!picture.empty()) transition.picture = Engine::Template<Engine::CanvasGroup>(picture).Make(&cover);
    underWay = transition;
    transition.Start(transition.RunFade(level, duration, fadeColor));
}

Routine Transition::RunFade(std::string level, float duration, Color fadeColor) {
    Engine::Image& cover = *Get<Engine::Image>();
    // Its picture comes when the colour hides all, and goes before anything else is seen.
    const float hidden = picture ? 0.7f : 1;
    const auto show = [&](float share) {
        cover.SetColor(fadeColor.WithAlpha(fadeColor.a * Engine::Clamp01(share / hidden)));
        if (picture) picture->alpha = Engine::Clamp01((share - hidden) / (1 - hidden));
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
    // The new scene may lead on at once.
    underWay = nullptr;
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
