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
    darkness->LookAt(windows);
    const float hostTop = lowerPlace->LocalPosition().y + 330;
    const bool isInTheWay = std::ranges::any_of(
        darkness->Windows(), [&](const Engine::Rect& window) { return window.y < hostTop; });
    host->Object().SetLocalPosition((isInTheWay ? upperPlace : lowerPlace)->LocalPosition());
    darkness->takesHits = true;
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
