#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace protos {
enum AwardType : int;
}

namespace Game {

// One prize, as dialogs show it: its picture, and how much of it there is.
class RewardCard : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&RewardCard::picture, &RewardCard::amountText>(); }

    void SetupReward(protos::AwardType newKind, int newAmount);

    protos::AwardType Kind() const { return kind; }
    int Amount() const { return amount; }

private:
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> amountText;
    protos::AwardType kind{};
    int amount = 0;
};

}  // namespace Game
