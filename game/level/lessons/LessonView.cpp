#include "game/level/lessons/LessonView.h"

#include <algorithm>

#include "engine/animation/Tweens.h"
#include "engine/ui/UiRect.h"

namespace Rivoze::Source::Match3 {

void LessonView::Darken(float opacity) {
    constexpr float seconds = 0.2f;
    Engine::Tweens::Current().Value(
        darkness->GetColor().a, opacity, seconds, [this](float alpha) { darkness->SetAlpha(alpha); }, this);
}

void LessonView::Open(const std::vector<Engine::Rect>& windows) {
    host->Object().SetActive(true);
    host->Object().SetLocalPosition(lowerPlace->LocalPosition());
    LookAt(windows);
    darkness->takesHits = true;
    Darken(0.66f);
}

void LessonView::LookAt(const std::vector<Engine::Rect>& windows) {
    darkness->LookAt(windows);
    if (IsHostInTheWayOf(windows)) host->Object().SetLocalPosition(upperPlace->LocalPosition());
}

bool LessonView::IsHostInTheWayOf(const std::vector<Engine::Rect>& windows) const {
    const std::vector<Engine::UiRect*> parts = host->Object().GetAllInChildren<Engine::UiRect>(true);
    return std::ranges::any_of(parts, [&](const Engine::UiRect* part) {
        const auto corners = part->WorldCorners();
        // It may be mirrored.
        const auto [left, right] = std::minmax(corners[0].x, corners[2].x);
        const float bottom = corners[0].y, top = corners[2].y;
        return std::ranges::any_of(windows, [&](const Engine::Rect& window) {
            return left < window.Right() && window.x < right && bottom < window.Top() && window.y < top;
        });
    });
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
