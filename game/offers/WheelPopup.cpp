/*
 * Draws a wheel with one reward card for each field, and turns it to the field that others name.
 * Show fills the list of prizes by which TurnTo and ShowPrizeOf count, so it has to come first.
 * SetTickets decides whether the button to spin or the one to buy is there.
 */
#include "game/offers/WheelPopup.h"

#include <cmath>

#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "engine/scene/Templates.h"
#include "game/park/gains/RewardCard.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/sound/Sfx.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;

void WheelPopup::Show(const VUV::Liveops::Wheel::WheelMetadata& shown, const std::string& name) {
    isFree = shown.IsFree();
    const std::size_t fields = shown.wedges.size();
    // There is a picture for each number of fields that a wheel can have.
    wheel->SetSprite("things/wheel-" + std::to_string(fields));
    title->SetText(Localizer::Localize(name));
    message->SetText(isFree ? Localizer::Localize(name + "_message").text : "");
    const Engine::Template<RewardCard> looks("offers/WheelField");
    for (std::size_t i = 0; i < fields; ++i) {
        const VUV::Liveops::Reward& reward = shown.wedges[i].reward;
        // AwardType_Parse leaves this alone when it doesn't know the name, so such a reward keeps
        // type 0.
        protos::AwardType kind{};
        protos::AwardType_Parse(reward.id, &kind);
        protos::PlayerAward& prize = prizes.emplace_back();
        prize.set_type(kind);
        prize.set_quantity(reward.quantity);
        RewardCard& field = looks.Make(&wheel->Object());
        field.SetupReward(prize);
        // Of 8 fields, field 2 leans by -90 degrees, so turning the wheel by 90 brings it to the
        // top.
        field.Object().SetLocalEulerAngles(
            {0, 0, -360.0f * static_cast<float>(i) / static_cast<float>(fields)});
    }
}

void WheelPopup::SetTickets(std::size_t tickets, const StoreProduct* product) {
    // With neither a ticket nor a product, the spin button is shown but can't be pressed.
    const bool isSold = tickets == 0 && product;
    along->SetActive(isSold);
    if (isSold) alongText->SetText(Localizer::Localize("spin_premium_message", product->title));
    spinButton->Object().SetActive(!isSold);
    buyButton->Object().SetActive(isSold);
    const Engine::AnimatedButton& button = isSold ? *buyButton : *spinButton;
    button.Object().GetInChildren<Engine::Label>()->SetText(
        isSold ? Localizer::Localize("spin_premium", product->price)
               : Localizer::Localize(isFree ? "spin_free" : "spin"));
    spinButton->SetInteractable(tickets > 0);
}

void WheelPopup::OnButtonPressed() {
    spinButton->SetInteractable(false);
    pressed();
}

Engine::Task<> WheelPopup::TurnTo(int field) {
    standing = {};
    // Some turns more, with the clock, until the field is at the top.
    constexpr float turns = 5 * 360;
    const float target =
        360.0f * static_cast<float>(field) / static_cast<float>(std::max<std::size_t>(prizes.size(), 1));
    // Adding 720 keeps the remainder from being negative. With 8 fields, field 2 and the wheel at
    // 45, the target is 90 and the rest 45, so it turns to 45 + 1800 + 45 = 1890, which is 90
    // after five full turns.
    const float rest = std::fmod(target - angle + 720.0f, 360.0f);
    spinButton->SetInteractable(false);
    Start(Turn(angle + turns + rest, standing));
    return standing.Task();
}

void WheelPopup::ShowPrizeOf(int field) const {
    const auto place = static_cast<std::size_t>(field);
    // A field outside the list shows nothing. A negative one becomes a huge number here and is
    // caught as well.
    if (place < prizes.size()) RewardsPopup::ShowPrize(prizes[place]);
}

Engine::Routine WheelPopup::Turn(float degrees, Engine::Completion<> stopped) {
    constexpr float seconds = 4;
    PlaySFX("sfx_mot_shield_max_spin_start");
    Engine::Tweens::Current()
        .Value(
            angle, degrees, seconds,
            [this](float at) {
                wheel->Object().SetLocalEulerAngles({0, 0, at});
            },
            this)
        .Ease(Engine::Easing::OutCubic);
    co_await Engine::Seconds(seconds);
    // Back below 360, so 1890 becomes 90 and the next turn starts from there.
    angle = std::fmod(degrees, 360.0f);
    stopped.TrySet();
}

void WheelPopup::WhenDestroyed() {
    // Lets a spin that waits for TurnTo go on when the popup closes in mid-turn.
    standing.TrySet();
    Popup::WhenDestroyed();
}

}  // namespace Game
