/*
 * Dresses a tab as its page asks, sizes its icon by how much of the page is seen, and asks for the
 * badge in each frame. Setup must come before the first frame, which needs the page.
 */
#include "game/park/pages/NavBarTab.h"

#include <cmath>

#include "engine/ui/motion/Motion.h"

namespace Game {

void NavBarTab::Setup(const HomePage& itsPage) {
    page = &itsPage;
    Object().SetName(page->Object().Name());
    icon->SetSprite(page->icon);
    label->SetText(page->label);
    badge->SetSprite(page->badgeSprite);
    badgeText->WearEdge(page->badgeEdge);
    points->takes = {page->Feature()};
}

void NavBarTab::SetShare(float share) {
    constexpr float larger = 0.29f, higher = 18, rest = 14;
    // Half in sight, the icon is 1.145 times as large and stands at 23.
    const float size = 1 + larger * share;
    icon->Object().SetLocalScale({size, size, 1});
    icon->GetRect().SetAnchoredPosition({0, rest + higher * share});
    // The player is there already.
    button->SetInteractable(share < 1);
}

void NavBarTab::EveryFrame() {
    const std::string now = page->Badge();
    if (now == shownBadge) return;
    shownBadge = now;
    badge->Object().SetActive(!now.empty());
    badgeText->SetText(now);
    if (!now.empty()) Engine::Motion::Pop(badge->Object());
}

}  // namespace Game
