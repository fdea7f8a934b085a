#pragma once

#include <string_view>
#include <vector>

#include "engine/animation/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/park/pages/HomePage.h"

namespace Game {

// Home's pages, side by side. The player turns them by the bar or with a finger. The park stays where it is,
// and the others come in over it.
class ScrollerController : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&ScrollerController::home, &ScrollerController::bar>(); }

    // Those that the bar leads to, from left to right.
    const std::vector<HomePage*>& Pages() const { return pages; }
    int Current() const { return current; }
    int Home() const { return IndexOf(*home); }
    // Between two of them while it moves.
    float Position() const { return position; }
    // Whoever has just asked for another page has left, though that one moves only in the next frame.
    bool IsAtHome() const { return current == Home() && position == static_cast<float>(current); }

    // Whether the player may go to another page now: not while one is coming, or the park wants their eye.
    bool MayTurn() const;
    void Show(int page);
    // By its object's name. Nothing happens when the bar doesn't lead there.
    void Show(std::string_view page);
    void ShowHome();
    // The same for a player who didn't ask for it.
    void Lead(std::string_view page);
    bool WasLed() const { return wasLed; }
    // Goes along with a finger, which has moved by so many pages to the right.
    void Follow(float way);

    void WhenCreated() override;

private:
    int IndexOf(const HomePage& page) const;
    void Place(float newPosition);
    // What home shows may still be coming in from its edges. Two can't move it at once.
    void EndEntrance();

    Engine::Handle<HomePage> home;
    Engine::Handle<Engine::CanvasGroup> bar;

    std::vector<HomePage*> pages;
    int current = 0;
    float position = 0;
    bool wasLed = false;
    Engine::TweenId turning;
};

}  // namespace Game
