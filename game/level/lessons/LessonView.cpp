#include "game/level/lessons/LessonView.h"

#include <algorithm>
#include <utility>

#include "engine/core/EnumNames.h"
#include "engine/ui/Element.h"
#include "engine/ui/Interface.h"
#include "engine/ui/UiRect.h"

namespace Rivoze::Source::Match3 {

void LessonView::WhenCreated() { bubbleHeight = bubble->Size().y; }

void LessonView::Open(const Engine::Lit& lit) {
    const HostManner now = std::exchange(manner, {});
    host->Object().SetActive(true);
    constexpr float moreRoom = 100;
    bubble->SetHeight(bubbleHeight + moreRoom * static_cast<float>(now.size));
    darkness->Darken(lit);
    Stand(static_cast<std::size_t>(now.place));
    figure->Gesture(std::string(Engine::NameOf(now.gesture)));
}

void LessonView::Stand(std::size_t newPlace) {
    place = std::min(newPlace, places.size() - 1);
    host->Object().SetLocalPosition(places[place]->LocalPosition());
    if (place + 1 < places.size() && IsHostInTheWay()) Stand(place + 1);
}

void LessonView::EveryFrame() {
    // What is in the light may still be on its way.
    if (host->Object().IsActiveSelf()) Stand(place);
}

bool LessonView::IsHostInTheWay() const {
    const std::vector<Engine::Rect> lit = darkness->GetLit().Areas();
    const auto covers = [&](const Engine::UiRect* part) {
        return std::ranges::any_of(
            lit, [area = Engine::Element::AreaOf(part->Object())](const Engine::Rect& other) {
                return area.x < other.Right() && other.x < area.Right() && area.y < other.Top() &&
                       other.y < area.Top();
            });
    };
    return std::ranges::any_of(host->Object().GetAllInChildren<Engine::UiRect>(true), covers);
}

Engine::Routine LessonView::AwaitTouch() {
    // Long enough to see that there is something to read.
    co_await Engine::Seconds(0.6);
    touchHint->SetActive(true);
    const auto isRead = [this] {
        return Engine::Input::Current().PressBegan() && Engine::Interface::Current().IsInSight(*touchHint);
    };
    while (!isRead()) co_await Engine::NextFrame();
}

void LessonView::Clear() {
    StepAside();
    darkness->takesHits = true;
}

void LessonView::StepAside() {
    finger->Object().SetActive(false);
    touchHint->SetActive(false);
    host->Hide();
    host->Object().SetActive(false);
    darkness->Lighten();
}

}  // namespace Rivoze::Source::Match3
