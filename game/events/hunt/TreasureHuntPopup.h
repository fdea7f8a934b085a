#pragma once

#include "game/events/MilestoneEventPopup.h"
#include "game/events/hunt/SeaRoute.h"
#include "game/events/hunt/TreasureBoat.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/hunt/TreasureIsland.h"
#include "localization/LocalizedText.h"

namespace Game {

// The sea with its islands, and the boats between them.
class TreasureHuntPopup : public MilestoneEventPopup {
public:
    static auto Fields() {
        using Self = TreasureHuntPopup;
        return MilestoneEventPopup::Fields() +
               Engine::Members<&Self::voyage, &Self::route, &Self::islands, &Self::boats, &Self::boat,
                               &Self::nextBar, &Self::amount, &Self::nextTreasure, &Self::message>();
    }

    static auto Operations() {
        return MilestoneEventPopup::Operations() + Engine::Members<&TreasureHuntPopup::ShowNextTreasure>();
    }

    // What the next island holds.
    void ShowNextTreasure();

    void FirstFrame() override;
    void EveryFrame() override;

private:
    MilestoneEvent& Event() const override { return TreasureHunt::Instance(); }
    void ShowMilestones() override;
    void ShowTotal(int total) override;
    void Explain() override;

    // Friends sail on meanwhile.
    Engine::Task<> AskForBoats();
    void ShowBoats();
    void PlaceOwnBoat();
    // In islands, for whoever is at that place of the voyage.
    float WayOf(float place) const;
    Engine::Handle<Engine::Slider> voyage;  // how far the player is
    Engine::Handle<SeaRoute> route;
    std::vector<Engine::Handle<TreasureIsland>> islands;
    Engine::Handle<TreasureIsland> nextIsland;
    Engine::Handle<Engine::SceneObject> boats;
    Engine::Template<TreasureBoat> boat;
    Engine::Handle<TreasureBoat> own;

    // The way to the next island.
    Engine::Handle<Engine::FillingBar> nextBar;
    Engine::Handle<Engine::Label> amount;
    Engine::Handle<Engine::Image> nextTreasure;
    Engine::Handle<Vuderaz::Localization::LocalizedText> message;
};

}  // namespace Game
