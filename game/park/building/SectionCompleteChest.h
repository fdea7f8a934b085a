#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "game/park/gains/RewardCard.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Game {

// The chest of a completed section, over the park that stands there now. The player opens it, sees what it
// holds, and takes it along: that pays it and leads on to the next section, both at once.
class SectionCompleteChest : public Popup {
public:
    static auto Fields() {
        using Self = SectionCompleteChest;
        return Popup::Fields() +
               Engine::Members<&Self::title, &Self::closed, &Self::opened, &Self::awards, &Self::award>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&SectionCompleteChest::OpenChest>();
    }

    void OpenChest();
    const std::vector<RewardCard*>& Awards() const { return cards; }

    bool RequiresBackgroundPanelBlock() const override { return false; }
    void WhenCreated() override;

private:
    void Deal();

    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    // What is seen of the chest before and after, with all that belongs to it.
    Engine::Handle<Engine::SceneObject> closed, opened;
    // The middle of the arc on which they lie.
    Engine::Handle<Engine::SceneObject> awards;
    Engine::Template<RewardCard> award;
    std::vector<RewardCard*> cards;
};

}  // namespace Game
