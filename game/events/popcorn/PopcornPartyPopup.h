#pragma once

#include "game/events/MilestoneEventPopup.h"
#include "game/events/popcorn/PopcornParty.h"
#include "game/events/popcorn/PopcornPrize.h"
#include "localization/LocalizedText.h"

namespace Game {

// The machine, which fills to the line of the next prize.
class PopcornPartyPopup : public MilestoneEventPopup {
public:
    static auto Fields() {
        using Self = PopcornPartyPopup;
        return MilestoneEventPopup::Fields() +
               Engine::Members<&Self::maker, &Self::amount, &Self::headline, &Self::message, &Self::prizes,
                               &Self::prizeTemplate>();
    }

private:
    MilestoneEvent& Event() const override { return PopcornParty::Instance(); }
    void ShowMilestones() override;
    void ShowTotal(int total) override;

    Engine::Handle<Engine::Image> maker;
    Engine::Handle<Engine::Label> amount, message;
    Engine::Handle<Vuderaz::Localization::LocalizedText> headline;
    Engine::Handle<Engine::SceneObject> prizes;
    Engine::Template<PopcornPrize> prizeTemplate;

    std::vector<PopcornPrize*> column;  // the highest first
};

}  // namespace Game
