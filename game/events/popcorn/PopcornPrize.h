#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/WaitingPrizes.h"
#include "game/park/gains/RewardCard.h"

namespace Game {

// One of the prizes beside the popcorn machine, with the line at which it is won. A chest tells what is in it
// when it is tapped.
class PopcornPrize : public Engine::Component {
public:
    static auto Fields() {
        using Self = PopcornPrize;
        return Engine::Members<&Self::amount, &Self::badge, &Self::card, &Self::tick, &Self::light,
                               &Self::single, &Self::several, &Self::oneOfSeveral>();
    }
    static auto Operations() { return Engine::Members<&PopcornPrize::ShowContents>(); }

    void Setup(const WaitingPrizes::Milestone& milestone, bool isGrandPrize);
    void Show(int total, bool isNext);

    void ShowContents();

private:
    void ShowSeveral(const std::vector<Gain>& prizes);

    Engine::Handle<Engine::Label> amount;  // of popcorn that it takes
    Engine::Handle<Engine::Image> badge, card;
    Engine::Handle<Engine::SceneObject> tick, light;
    // What lies on the card: one prize, or several side by side.
    Engine::Handle<Engine::SceneObject> single, several;
    Engine::Template<RewardCard> oneOfSeveral;
    int wanted = 0;
    protos::ChestData chest;
};

}  // namespace Game
