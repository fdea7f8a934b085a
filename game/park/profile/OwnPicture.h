#pragma once

#include "game/park/profile/Profile.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

// Keeps the picture beside it on the player's own face, whichever it is.
class OwnPicture : public Engine::Component {
public:
    void WhenCreated() override {
        Show();
        Profile::Instance().picture.Subscribe(Engine::Handle<OwnPicture>(this), [this](int) { Show(); });
    }

private:
    void Show() { Get<PlayerPicture>()->Show(Profile::Instance().PictureName()); }
};

}  // namespace Game
