#pragma once

#include "engine/scene/Templates.h"
#include "game/park/pages/NavBarTab.h"
#include "game/park/pages/ScrollerController.h"

namespace Game {

// The bar at the bottom of home, with a tab for each of its pages. A lighter ground lies behind the one that
// is seen, and goes along with the pages.
class NavBarController : public Engine::Component {
public:
    static auto Fields() {
        using Self = NavBarController;
        return Engine::Members<&Self::scroller, &Self::tabs, &Self::tab, &Self::ground>();
    }

    // None where the bar doesn't lead: for whoever points at it, or lets something fly there.
    NavBarTab* TabOf(std::string_view feature) const;
    NavBarTab& TabAt(int page) const { return *made[page]; }
    void OnNavBarButtonClicked(int page);

    void FirstFrame() override;
    void EveryFrame() override;

private:
    // While another page is seen. In the park it means what it did before.
    void LetBackKeyLeadHome();

    Engine::Handle<ScrollerController> scroller;
    Engine::Handle<Engine::SceneObject> tabs;
    Engine::Template<NavBarTab> tab;
    Engine::Handle<Engine::UiRect> ground;

    std::vector<NavBarTab*> made;  // in the pages' order
    float shown = -1;
};

}  // namespace Game
