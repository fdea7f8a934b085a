#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/motion/FillingBar.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"
#include "rules/StarProgressionTrail.h"

namespace Game {

// How far the player is on the star trail, what comes next there, and what it has made better so far.
class StarTrailPopup : public Popup {
public:
    static auto Fields() {
        using Self = StarTrailPopup;
        return Popup::Fields() + Engine::Members<&Self::next, &Self::nextPicture, &Self::progress,
                                                 &Self::progressText, &Self::cards>();
    }

    void WhenCreated() override;

private:
    void ShowNext();
    void AddCard(const Rules::Card& card);

    Engine::Handle<Engine::SceneObject> next;  // there as long as there is more to come
    Engine::Handle<Engine::Image> nextPicture;
    Engine::Handle<Engine::FillingBar> progress;
    Engine::Handle<Engine::Label> progressText;
    Engine::Handle<Engine::SceneObject> cards;
};

}  // namespace Game
