#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "game/park/gains/RewardCard.h"
#include "game/scenes/Popup.h"
#include "game/state/RewardsManager.h"

namespace Game {

// Something was given to the player: its chest stands open, and what was in it lies on the table. Whoever
// gives it books it before, to wait until it is shown; see Gains. When the player collects, it flies home.
class RewardsPopup : public Popup {
public:
    static auto Fields() {
        using Self = RewardsPopup;
        return Popup::Fields() + Engine::Members<&Self::chest, &Self::prizesGrid, &Self::chestPrize>();
    }

    static RewardsPopup* ShowRewards(const std::vector<Gain>& prizes,
                                     Engine::Name chest = "things/chest-large-open");

    void WhenCreated() override;

private:
    Engine::Routine LayOut(std::vector<Gain> prizes);
    void LetFly();

    Engine::Handle<Engine::Image> chest;
    Engine::Handle<Engine::SceneObject> prizesGrid;
    Engine::Template<RewardCard> chestPrize;
    std::vector<RewardCard*> prizes;
};

}  // namespace Game
