/*
 * Makes a tab for each of the scroller's pages in the first frame, and from then on follows the
 * scroller's position. Tabs and pages share their indexes, which clicks, TabOf and the layout rely
 * on. Frames in which nothing has moved cost only a comparison.
 */
#include "game/park/pages/NavBarController.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/BackKeyButton.h"

namespace Game {

void NavBarController::FirstFrame() {
    for (const HomePage* page : scroller->Pages()) {
        NavBarTab& added = tab.Make(tabs.Get());
        added.Setup(*page);
        // The size before push_back is the index of this very tab.
        added.Button().onClick.AddListener(
            [this, index = static_cast<int>(made.size())] { OnNavBarButtonClicked(index); });
        made.push_back(&added);
    }
}

void NavBarController::OnNavBarButtonClicked(int page) {
    if (page != scroller->Current() && scroller->MayTurn()) scroller->Show(page);
}

NavBarTab* NavBarController::TabOf(std::string_view feature) const {
    const auto page = std::ranges::find(scroller->Pages(), feature, &HomePage::Feature);
    // They are made in its first frame.
    if (page == scroller->Pages().end() || made.empty()) return nullptr;
    return made[page - scroller->Pages().begin()];
}

void NavBarController::EveryFrame() {
    const float position = scroller->Position();
    // It starts at -1, which no position reaches, so the first frame is laid out too.
    if (position == shown) return;
    shown = position;
    // At position 1.25, tab 1 gets 0.75, tab 2 gets 0.25, and the others 0.
    for (std::size_t i = 0; i < made.size(); ++i)
        made[i]->SetShare(std::max(0.0f, 1 - std::abs(static_cast<float>(i) - position)));
    const float middle = static_cast<float>(made.size() - 1) / 2;
    const float width = Engine::UiRect::Of(made.front()->Object())->Size().x;
    // Counted from the bar's middle: with five tabs of width 200, page 1 puts it at -200.
    ground->SetAnchoredPosition({(position - middle) * width, ground->AnchoredPosition().y});
    LetBackKeyLeadHome();
}

void NavBarController::LetBackKeyLeadHome() {
    Engine::SceneObject& tabOfHome = TabAt(scroller->Home()).Object();
    auto* key = tabOfHome.Get<Engine::BackKeyButton>();
    if (scroller->IsAtHome()) {
        if (key) tabOfHome.Remove(*key);
    } else if (!key) {
        tabOfHome.Add<Engine::BackKeyButton>();
    }
}

}  // namespace Game
