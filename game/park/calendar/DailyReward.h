#pragma once

#include "engine/scene/Templates.h"
#include "game/park/calendar/RewardsCalendar.h"
#include "game/park/gains/RewardCard.h"
#include "localization/LocalizedText.h"

namespace Game {

enum class DailyRewardState { Lock, Active, Collected };

// A day of the calendar: behind a door until it has come, open, and collected. It looks different each time,
// but a title and a place for its gifts are always there.
class DailyReward : public Engine::Component {
public:
    static auto Fields() {
        using Self = DailyReward;
        return Engine::Members<&Self::looks, &Self::prize>();
    }

    void Setup(int newNumber, std::vector<Gain> newGifts, DailyRewardState state) {
        number = newNumber;
        gifts = std::move(newGifts);
        Show(state);
    }
    void Show(DailyRewardState state) {
        for (std::size_t i = 0; i < looks.size(); ++i) {
            const bool isShown = i == static_cast<std::size_t>(state);
            looks[i]->SetActive(isShown);
            if (isShown) Fill(*looks[i]);
        }
    }
    const std::vector<Gain>& Gifts() const { return gifts; }

private:
    void Fill(Engine::SceneObject& look) {
        look.Find("Title")->Get<Vuderaz::Localization::LocalizedText>()->SetTokens(number);
        Engine::SceneObject* const prizes = look.Find("Prizes");
        if (!prizes) return;
        for (const Gain& gift : gifts) prize.Make(prizes).SetupReward(gift.kind, gift.amount);
    }

    std::vector<Engine::Handle<Engine::SceneObject>> looks;  // one for each state
    Engine::Template<RewardCard> prize;
    std::vector<Gain> gifts;
    int number = 0;
};

}  // namespace Game
