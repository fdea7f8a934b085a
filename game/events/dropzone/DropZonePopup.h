#pragma once

#include <optional>

#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "engine/ui/motion/FillingBar.h"
#include "game/events/WaitingPrizes.h"
#include "game/events/dropzone/DropZoneCrate.h"
#include "game/scenes/Popup.h"
#include "game/ui/GenericTimer.h"
#include "localization/LocalizedText.h"

namespace Game {

// How far the player's streak is, and what waits for it. It goes on from where the player saw it last. A
// crate that was just won comes down by parachute, and opens.
class DropZonePopup : public Popup {
public:
    static auto Fields() {
        using Self = DropZonePopup;
        return Popup::Fields() +
               Engine::Members<&Self::parachute, &Self::picture, &Self::timer, &Self::streak, &Self::message,
                               &Self::crates, &Self::crateTemplate, &Self::bar, &Self::playButton>();
    }
    static auto Operations() { return Popup::Operations() + Engine::Members<&DropZonePopup::Play>(); }

    // The first crate has the number 0.
    static Engine::Name PictureOf(int crate);

    // Into the next level.
    void Play();

    // To be opened here; none where the player only looks.
    std::optional<WaitingPrizes::Prize> crate;

    void FirstFrame() override;

private:
    void ShowStreak(int wins);
    // From 0 to 1, as the crates lie at equal distances.
    float PlaceOf(int wins) const;
    Engine::Routine GoOn(int before);
    Engine::Routine ComeDown();

    Engine::Handle<Engine::SceneObject> parachute;
    Engine::Handle<Engine::Image> picture;  // of what hangs from it
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Vuderaz::Localization::LocalizedText> streak, message;
    Engine::Handle<Engine::SceneObject> crates;
    Engine::Template<DropZoneCrate> crateTemplate;
    Engine::Handle<Engine::FillingBar> bar;
    Engine::Handle<Engine::SceneObject> playButton;

    std::vector<DropZoneCrate*> row;
};

}  // namespace Game
