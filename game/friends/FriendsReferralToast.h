#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "game/friends/FriendsReferralMeter.h"
#include "game/scenes/Popup.h"
#include "game/ui/PlayerPicture.h"
#include "localization/LocalizedText.h"

namespace Game {

// Friends have come by the player's links. It tells who they are, and goes by itself.
class FriendsReferralToast : public Popup {
public:
    static auto Fields() {
        using Self = FriendsReferralToast;
        return Popup::Fields() +
               Engine::Members<&Self::friendProfileImage, &Self::friendNameText, &Self::totalFriendsText,
                               &Self::friendsReferralMeter, &Self::additionalProfileHolders, &Self::holder>();
    }

    bool RequiresBackgroundPanelBlock() const override { return false; }
    void FirstFrame() override { Start(ShowProfileAnimation()); }

private:
    Engine::Routine ShowProfileAnimation();

    Engine::Handle<PlayerPicture> friendProfileImage;
    Engine::Handle<Engine::Label> friendNameText;
    Engine::Handle<Vuderaz::Localization::LocalizedText> totalFriendsText;
    Engine::Handle<FriendsReferralMeter> friendsReferralMeter;
    // For all but the first.
    Engine::Handle<Engine::SceneObject> additionalProfileHolders;
    Engine::Template<Engine::Image> holder;
};

}  // namespace Game
