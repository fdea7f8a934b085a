#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "game/events/MilestoneEventPopup.h"
#include "game/events/dropzone/DropZone.h"
#include "game/events/dropzone/DropZoneCrate.h"
#include "localization/LocalizedText.h"

namespace Game {

// How far the player's streak is, and what waits for it. A crate that was just won comes down by parachute,
// and opens.
class DropZonePopup : public MilestoneEventPopup {
public:
    static auto Fields() {
        using Self = DropZonePopup;
        return MilestoneEventPopup::Fields() +
               Engine::Members<&Self::parachute, &Self::picture, &Self::streak, &Self::message, &Self::crates,
                               &Self::crateTemplate>();
    }

    static auto Operations() {
        return MilestoneEventPopup::Operations() + Engine::Members<&DropZonePopup::ShowHanging>();
    }

    // The first crate has the number 0.
    static Engine::Name PictureOf(int crate);
    // What the one below the parachute holds.
    void ShowHanging();

private:
    MilestoneEvent& Event() const override { return DropZone::Instance(); }
    void ShowMilestones() override;
    void ShowTotal(int wins) override;
    void Explain() override { message->SetText("drop_zone_first"); }
    void TellOfLoss() override { message->SetText("drop_zone_lost"); }
    Engine::Routine ShowPrize() override;
    void Hang(std::ptrdiff_t crate);

    Engine::Handle<Engine::SceneObject> parachute;
    Engine::Handle<Engine::Image> picture;  // of what hangs from it
    Engine::Handle<Vuderaz::Localization::LocalizedText> streak, message;
    Engine::Handle<Engine::SceneObject> crates;
    Engine::Template<DropZoneCrate> crateTemplate;

    std::vector<DropZoneCrate*> row;
    int hanging = 0;  // once there is none left, their number
};

}  // namespace Game
