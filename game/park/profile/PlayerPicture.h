#pragma once

#include "engine/ui/Image.h"
#include "game/park/profile/Profile.h"

namespace Game {

// Shows the player's own face, whichever it is.
class PlayerPicture : public Engine::Component {
public:
    void WhenCreated() override {
        Show();
        Profile::Instance().picture.Subscribe(Engine::Handle<PlayerPicture>(this), [this](int) { Show(); });
    }

private:
    void Show() { Get<Engine::Image>()->SetSprite(Profile::Instance().Sprite()); }
};

}  // namespace Game
