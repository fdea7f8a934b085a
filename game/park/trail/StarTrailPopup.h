#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/motion/FillingBar.h"
#include "game/park/trail/TrailCard.h"
#include "game/scenes/Popup.h"

namespace Game {

// How far the player is on the star trail, what comes next there, and what it has made better so far.
class StarTrailPopup : public Popup {
public:
    static auto Fields() {
        using Self = StarTrailPopup;
        return Popup::Fields() + Engine::Members<&Self::next, &Self::nextPicture, &Self::progress,
                                                 &Self::progressText, &Self::cards, &Self::card>();
    }

    void WhenCreated() override;

private:
    void ShowNext();

    Engine::Handle<Engine::SceneObject> next;  // there as long as there is more to come
    Engine::Handle<Engine::Image> nextPicture;
    Engine::Handle<Engine::FillingBar> progress;
    Engine::Handle<Engine::Label> progressText;
    Engine::Handle<Engine::SceneObject> cards;
    Engine::Template<TrailCard> card;
};

}  // namespace Game
