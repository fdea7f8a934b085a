/*
 * Keeps the announced pages in order and places them around one fractional position. Show sets the
 * goal at once and lets a tween bring the position there, while Follow sets the position directly
 * and leaves the goal alone. Both end in Place, which shows what is less than a page away and
 * hides the rest.
 */
#include "game/park/pages/ScrollerController.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/Timeline.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "game/scenes/BaseScene.h"

namespace Game {

void ScrollerController::WhenCreated() {
    constexpr bool inactiveToo = true;
    pages = Object().GetAllInChildren<HomePage>(inactiveToo);
    // Asked once, so the indexes hold from here on. Home has to remain among them, or its index
    // would lie past the end.
    std::erase_if(pages, [](const HomePage* page) { return !page->IsAnnounced(); });
    current = Home();
    position = static_cast<float>(current);
}

int ScrollerController::IndexOf(const HomePage& page) const {
    return static_cast<int>(std::ranges::find(pages, &page) - pages.begin());
}

bool ScrollerController::MayTurn() const {
    // Some dialogs leave the park in sight, and in reach. A lesson leaves the button that it is about, where
    // a swipe may begin.
    return !Engine::Tweens::Current().IsRunning(turning) &&
           Engine::CanvasGroup::AllInteractable(bar->Object()) &&
           !BaseScene::CurrentScene->Popups().AnyPopupOpen() &&
           Engine::Interface::Current().IsInReach(bar->Object());
}

void ScrollerController::Show(int page) {
    constexpr float seconds = 0.25f;
    current = page;
    wasLed = false;
    // It starts from the present position, so pages that a finger has let go of glide on from
    // there.
    turning = Engine::Tweens::Current()
                  .Value(
                      position, static_cast<float>(page), seconds, [this](float at) { Place(at); }, this)
                  .Ease(Engine::Easing::OutQuad);
}

void ScrollerController::Show(std::string_view page) {
    const auto found = std::ranges::find(pages, page, [](HomePage* at) { return at->Object().Name(); });
    if (found != pages.end()) Show(IndexOf(**found));
}

void ScrollerController::Lead(std::string_view page) {
    Show(page);
    // Set last, since Show clears it.
    wasLed = true;
}

void ScrollerController::ShowHome() { Show(Home()); }

void ScrollerController::Follow(float way) {
    // A finger going right brings in the page on the left: from page 2, a way of 0.25 gives 1.75.
    // The first and last page can't be pulled beyond their place.
    Place(std::clamp(static_cast<float>(current) - way, 0.0f, static_cast<float>(pages.size() - 1)));
}

void ScrollerController::EndEntrance() {
    auto* const entrance = Object().GetInParents<Engine::Timeline>();
    if (!entrance || !entrance->IsPlaying()) return;
    // Stopped halfway, it would leave things short of their places.
    entrance->SetTime(entrance->Duration());
    entrance->Stop();
}

void ScrollerController::Place(float newPosition) {
    EndEntrance();
    position = newPosition;
    const float width = Object().GetInParents<Engine::Canvas>()->ContentWidth();
    for (std::size_t i = 0; i < pages.size(); ++i) {
        const float way = static_cast<float>(i) - position;
        // At position 1.25 and width 1000, page 1 stands at -250 and page 2 at 750.
        std::abs(way) < 1 ? pages[i]->ShowAt(way * width) : pages[i]->Hide();
    }
}

}  // namespace Game
