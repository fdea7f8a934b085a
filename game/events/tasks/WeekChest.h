#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/PrizeBalloon.h"
#include "game/state/RewardsManager.h"
#include "protocol/daily_tasks.pb.h"
#include "rules/Goods.h"

namespace Game {

// One of the chests above the week's meter, and the marks that open it.
class WeekChest : public Engine::Component {
public:
    static auto Fields() {
        using Self = WeekChest;
        return Engine::Members<&Self::picture, &Self::light, &Self::tick, &Self::badge, &Self::marks>();
    }
    static auto Operations() { return Engine::Members<&WeekChest::ShowContents>(); }

    void Show(const protos::WeeklyMilestone& milestone, bool isNext) {
        chest = milestone.reward().chest_data();
        picture->SetSprite(milestone.claimed() && milestone.reward().has_chest_data()
                               ? Engine::Name(Rules::LookOf(chest.type()).open)
                               : RewardsManager::GetRewardSprite(milestone.reward()));
        tick->SetActive(milestone.claimed());
        light->SetActive(isNext);
        badge->SetSprite(milestone.claimed() ? "ui/badge-green" : "ui/badge-blue");
        marks->SetText(std::to_string(milestone.requiredcriteria()));
    }
    void ShowContents() { PrizeBalloon::Show(chest, picture->Object()); }

private:
    Engine::Handle<Engine::Image> picture, badge;
    Engine::Handle<Engine::SceneObject> light, tick;
    Engine::Handle<Engine::Label> marks;
    protos::ChestData chest;
};

}  // namespace Game
