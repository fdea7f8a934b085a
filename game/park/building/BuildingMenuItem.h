#pragma once

#include "engine/ui/AnimatedButton.h"
#include "game/park/section/Plot.h"
#include "localization/LocalizedText.h"

namespace Game {

// A row of the build menu: an attraction, how far it is built, and what its next stage or its repair costs.
class BuildingMenuItem : public Engine::Component {
public:
    static auto Fields() {
        using Self = BuildingMenuItem;
        return Engine::Members<&Self::attraction, &Self::whenDamaged, &Self::name, &Self::stars,
                               &Self::whenNew, &Self::whenComplete, &Self::buildButton, &Self::repairButton,
                               &Self::dearButton>();
    }
    static auto Operations() { return Engine::Members<&BuildingMenuItem::Build>(); }

    // An attraction of the player's section, by its number.
    void SetBuildItem(std::shared_ptr<const SectionLook> section, int newItem);
    // As it stands now, and as the player can pay.
    void UpdateItem();

    void Build();
    // The one that can be pressed now; none when the attraction is complete or too dear.
    Engine::AnimatedButton* BuyButton() const;

private:
    Engine::Handle<Attraction> attraction;
    Engine::Handle<Vuderaz::Localization::LocalizedText> name;
    Engine::Handle<StarRow> stars;
    Engine::Handle<Engine::SceneObject> whenNew, whenDamaged, whenComplete;
    // One of them shows the price.
    Engine::Handle<Engine::AnimatedButton> buildButton, repairButton, dearButton;

    std::shared_ptr<const SectionLook> look;
    int item = 0;
};

}  // namespace Game
