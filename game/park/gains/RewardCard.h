#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace protos {
enum AwardType : int;
class PlayerAward;
}  // namespace protos

namespace Game {

struct GoodsLook;

// One prize, as dialogs show it: its picture, and how much of it there is.
class RewardCard : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&RewardCard::picture, &RewardCard::amountText, &RewardCard::clock>();
    }

    void SetupReward(protos::AwardType newKind, int newAmount);
    void SetupReward(const protos::PlayerAward& award);

    // In place of the kind's own.
    void SetPicture(Engine::Name other) { picture->SetSprite(other); }
    // In place of the amount.
    void SetText(const std::string& text) { amountText->SetText(text); }

    protos::AwardType Kind() const { return kind; }
    int Amount() const { return amount; }

private:
    void Show(const GoodsLook& look);

    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> amountText;
    Engine::Handle<Engine::SceneObject> clock;  // beside what is free for a time
    protos::AwardType kind{};
    int amount = 0;
};

}  // namespace Game
