#pragma once

#include "engine/ui/AnimatedButton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/park/gains/GainTarget.h"
#include "game/park/pages/HomePage.h"
#include "localization/LocalizedText.h"

namespace Game {

// The bar's way to one of home's pages, and what that page has to tell.
class NavBarTab : public Engine::Component {
public:
    static auto Fields() {
        using Self = NavBarTab;
        return Engine::Members<&Self::button, &Self::icon, &Self::label, &Self::badge, &Self::badgeText,
                               &Self::points>();
    }

    Engine::AnimatedButton& Button() const { return *button; }
    void Setup(const HomePage& itsPage);
    // 1 for the page that is seen, and less while it comes or goes.
    void SetShare(float share);

    void EveryFrame() override;

private:
    Engine::Handle<Engine::AnimatedButton> button;
    Engine::Handle<Engine::Image> icon, badge;
    Engine::Handle<Vuderaz::Localization::LocalizedText> label;
    Engine::Handle<Engine::Label> badgeText;
    Engine::Handle<GainTarget> points;  // of the page's event

    const HomePage* page = nullptr;
    std::string shownBadge;
};

}  // namespace Game
