#include "game/level/lessons/LessonView.h"

#include <algorithm>

#include "engine/animation/Tweens.h"

namespace Rivoze::Source::Match3 {

void LessonView::Darken(float opacity) {
    constexpr float seconds = 0.2f;
    Engine::Tweens::Current().Value(
        darkness->GetColor().a, opacity, seconds, [this](float alpha) { darkness->SetAlpha(alpha); }, this);
}

void LessonView::Show(const std::string& text, const std::vector<Engine::Rect>& windows) {
    const Engine::Placement toOwn = darkness->Object().WorldPlacement().Inverse();
    std::vector<Engine::Rect> own;
    for (const Engine::Rect& area : windows) {
        const Engine::Vec3 low = toOwn.Point({area.x, area.y}),
                           high = toOwn.Point({area.Right(), area.Top()});
        own.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
    const float hostTop = lowerPlace->LocalPosition().y + 330;
    const bool isInTheWay =
        std::ranges::any_of(own, [&](const Engine::Rect& window) { return window.y < hostTop; });
    host->Object().SetLocalPosition((isInTheWay ? upperPlace : lowerPlace)->LocalPosition());
    darkness->takesHits = true;
    darkness->SetWindows(std::move(own));
    Darken(0.66f);
    host->Object().SetActive(true);
    host->Say(text);
}

void LessonView::StepAside() {
    Clear();
    darkness->takesHits = false;
}

void LessonView::Clear() {
    darkness->takesHits = true;
    finger->Object().SetActive(false);
    touchHint->SetActive(false);
    host->Hide();
    host->Object().SetActive(false);
    darkness->SetWindows({});
    Darken(0);
}

}  // namespace Rivoze::Source::Match3
