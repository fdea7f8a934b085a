#include "game/events/gifts/GiftPopup.h"

#include "game/park/gains/Gains.h"

namespace Game {

void GiftPopup::WhenCreated() {
    Popup::WhenCreated();
    onClose.AddListener([this] { LetFly(); });
}

void GiftPopup::ShowPrizes(const std::vector<Gain>& gains) {
    for (const Gain& gain : gains) {
        cards.push_back(&prize.Make(prizes.Get()));
        cards.back()->SetupReward(gain.kind, gain.amount);
    }
}

void GiftPopup::LetFly() {
    for (const RewardCard* card : cards) Gains::Collect(card->Kind(), card->Object().Position());
}

}  // namespace Game
