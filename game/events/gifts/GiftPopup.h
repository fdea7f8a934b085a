#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "game/park/gains/RewardCard.h"
#include "game/scenes/Popup.h"
#include "game/state/RewardsManager.h"

namespace Game {

// What the player is given for something, or may expect for it: a picture, a sentence, and the prizes. Its
// looks are the template "events/Gift". What is theirs already flies home when it closes.
class GiftPopup : public Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&GiftPopup::prizes, &GiftPopup::prize>();
    }

    void ShowPrizes(const std::vector<Gain>& gains);

    void WhenCreated() override;

private:
    void LetFly();

    Engine::Handle<Engine::SceneObject> prizes;
    Engine::Template<RewardCard> prize;
    std::vector<RewardCard*> cards;
};

}  // namespace Game
