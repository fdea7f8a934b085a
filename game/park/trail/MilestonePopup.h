#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"
#include "rules/StarProgressionTrail.h"

namespace Game {

// The star trail's next milestone is reached: this is what it brings, and what comes after it.
class MilestonePopup : public Popup {
public:
    static auto Fields() {
        using Self = MilestonePopup;
        return Popup::Fields() +
               Engine::Members<&Self::stars, &Self::picture, &Self::amount, &Self::name, &Self::description,
                               &Self::raise, &Self::before, &Self::after, &Self::next, &Self::nextPicture,
                               &Self::nextStars>();
    }

    void WhenCreated() override;

private:
    void ShowCard(const Rules::Card& card);
    void ShowNext(const Rules::Progression* milestone);

    Engine::Handle<Engine::Label> stars, amount;
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Vuderaz::Localization::LocalizedText> name, description;  // of what it raises
    Engine::Handle<Engine::SceneObject> raise, next;
    Engine::Handle<Engine::Label> before, after, nextStars;
    Engine::Handle<Engine::Image> nextPicture;
};

}  // namespace Game
