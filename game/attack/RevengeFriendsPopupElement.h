#pragma once

#include <functional>

#include "engine/ui/Label.h"
#include "game/attack/Rival.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

// Somebody who can be attacked, with a button to do so.
class RevengeFriendsPopupElement : public Engine::Component {
public:
    static auto Fields() {
        using Self = RevengeFriendsPopupElement;
        return Engine::Members<&Self::profileImage, &Self::profileName, &Self::stars>();
    }
    static auto Operations() {
        return Engine::Members<&RevengeFriendsPopupElement::OnOpponentButtonPressed>();
    }

    void Show(const Rival& rival);
    std::function<void()> onPressed;

private:
    void OnOpponentButtonPressed() { onPressed(); }

    Engine::Handle<PlayerPicture> profileImage;
    Engine::Handle<Engine::Label> profileName, stars;
};

}  // namespace Game
