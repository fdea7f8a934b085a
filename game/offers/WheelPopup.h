#pragma once

#include "engine/async/Task.h"
#include "engine/ui/AnimatedButton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "game/store/StoreProduct.h"
#include "liveops/sdk/wheels/WheelMetadata.h"
#include "protocol/reward.pb.h"

namespace Game {

// A wheel of fortune. Where it stops is for others to say.
class WheelPopup : public Popup {
public:
    static auto Fields() {
        using Self = WheelPopup;
        return Popup::Fields() +
               Engine::Members<&Self::wheel, &Self::title, &Self::message, &Self::spinButton,
                               &Self::buyButton, &Self::along, &Self::alongText>();
    }
    static auto Operations() { return Popup::Operations() + Engine::Members<&WheelPopup::OnButtonPressed>(); }

    // The name is a text's key, and with "_message" behind it that of what it's about.
    void Show(const VUV::Liveops::Wheel::WheelMetadata& shown, const std::string& name);
    // How many spins the player has, and the product that one comes along with; none where none is sold. The
    // button for a spin opens with it, and shuts as soon as it is pressed.
    void SetTickets(std::size_t tickets, const StoreProduct* product);
    // Ends when it stands. One that is closed meanwhile has stopped, too.
    Engine::Task<> TurnTo(int field);
    // What the player has won there.
    void ShowPrizeOf(int field) const;

    void OnButtonPressed();
    Engine::Event<> pressed;

    void WhenDestroyed() override;

private:
    Engine::Routine Turn(float degrees, Engine::Completion<> stopped);

    Engine::Handle<Engine::Image> wheel;  // its fields stand below it
    Engine::Handle<Engine::Label> title, message;
    // Either the one or the other is there.
    Engine::Handle<Engine::AnimatedButton> spinButton, buyButton;
    // What else the price pays for.
    Engine::Handle<Engine::SceneObject> along;
    Engine::Handle<Engine::Label> alongText;
    std::vector<protos::PlayerAward> prizes;  // of its fields
    bool isFree = true;
    float angle = 0;
    Engine::Completion<> standing;
};

}  // namespace Game
