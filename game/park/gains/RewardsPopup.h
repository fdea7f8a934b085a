#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "engine/ui/LayoutGroup.h"
#include "game/park/gains/RewardCard.h"
#include "game/scenes/Popup.h"
#include "game/state/RewardsManager.h"

namespace protos {
class ChestData;
class PlayerAward;
}  // namespace protos

namespace Game {

// Something was given to the player: its chest opens, and what was in it lies on the table. Whoever gives it
// books it before, to wait until it is shown; see Gains. When the player collects, it flies home.
class RewardsPopup : public Popup {
public:
    static auto Fields() {
        using Self = RewardsPopup;
        return Popup::Fields() + Engine::Members<&Self::closed, &Self::opened, &Self::openedPicture,
                                                 &Self::panel, &Self::prizesGrid, &Self::chestPrize>();
    }

    // What was won otherwise lies before an open chest, or another picture. The looks may be those of a
    // template that begins with this one.
    static RewardsPopup* ShowRewards(const std::vector<Gain>& prizes, Engine::Name picture = {},
                                     const std::string& looks = "park/Rewards");
    static RewardsPopup* ShowChestReward(const protos::ChestData& chest);
    // Whichever of them a prize of the server's is.
    static RewardsPopup* ShowPrize(const protos::PlayerAward& prize);

    void WhenCreated() override;
    void WhenDisabled() override;

private:
    using Prizes = std::vector<protos::PlayerAward>;
    Engine::Routine OpenChest(protos::ChestData chest);
    Engine::Routine LayOut(Prizes prizes);
    // As large as so many prizes need.
    void Fit(int prizes);
    void LetFly();

    // The chest before and after, with all that belongs to it.
    Engine::Handle<Engine::Image> closed, openedPicture;
    Engine::Handle<Engine::SceneObject> opened;
    Engine::Handle<Engine::UiRect> panel;
    Engine::Handle<Engine::GridGroup> prizesGrid;
    Engine::Template<RewardCard> chestPrize;
    std::vector<RewardCard*> cards;
};

}  // namespace Game
