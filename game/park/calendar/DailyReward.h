#pragma once

#include "engine/scene/Templates.h"
#include "game/park/calendar/RewardsCalendar.h"
#include "game/park/gains/RewardCard.h"
#include "localization/LocalizedText.h"

namespace Game {

enum class DailyRewardState { Lock, Active, Collected };

// One of the looks of a day. Until it has come, its gifts aren't seen.
class DayLook : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&DayLook::title, Engine::Optional(&DayLook::prizes)>(); }

    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    Engine::Handle<Engine::SceneObject> prizes;
};

// A day of the calendar: behind a door until it has come, open, and collected.
class DailyReward : public Engine::Component {
public:
    static auto Fields() {
        using Self = DailyReward;
        return Engine::Members<&Self::looks, &Self::prize>();
    }

    void Setup(int newNumber, std::vector<Gain> newGifts, DailyRewardState state) {
        number = newNumber;
        gifts = std::move(newGifts);
        isPast = state == DailyRewardState::Collected;
        Show(state);
    }
    void Show(DailyRewardState state) {
        for (std::size_t i = 0; i < looks.size(); ++i) {
            const bool isShown = i == static_cast<std::size_t>(state);
            looks[i]->Object().SetActive(isShown);
            if (isShown) Fill(*looks[i]);
        }
    }
    const std::vector<Gain>& Gifts() const { return gifts; }

private:
    void Fill(const DayLook& look) {
        look.title->SetTokens(number);
        if (!look.prizes) return;
        for (const Gain& gift : gifts) {
            RewardCard& card = prize.Make(look.prizes.Get());
            card.SetupReward(gift.kind, gift.amount);
            // On that day it was another, as the star trail raises them.
            if (isPast) card.SetText("");
        }
    }

    std::vector<Engine::Handle<DayLook>> looks;  // one for each state
    Engine::Template<RewardCard> prize;
    std::vector<Gain> gifts;
    int number = 0;
    bool isPast = false;
};

}  // namespace Game
