#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"
#include "rules/RewardsCalendar.h"

namespace Game {

// One of the chests along the calendar's bar. It is open once it was reached.
class ProgressionReward : public Engine::Component {
public:
    static auto Fields() {
        using Self = ProgressionReward;
        return Engine::Members<&Self::chest, &Self::tick, &Self::badge, &Self::stepText>();
    }

    void Setup(const Rules::MilestoneInfo& newMilestone) {
        milestone = newMilestone;
        stepText->SetText(std::to_string(milestone.step));
    }
    void Show(int collected) {
        const bool isReached = collected >= milestone.step;
        const Rules::ChestLook& look = Rules::LookOf(Rules::GetChestType(milestone.chest));
        chest->SetSprite(isReached ? look.open : look.closed);
        tick->SetActive(isReached);
        badge->SetSprite(isReached ? "ui/badge-green" : "ui/badge-blue");
    }

private:
    Engine::Handle<Engine::Image> chest, badge;
    Engine::Handle<Engine::SceneObject> tick;
    Engine::Handle<Engine::Label> stepText;
    Rules::MilestoneInfo milestone;
};

}  // namespace Game
