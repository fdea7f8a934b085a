#pragma once

#include "game/park/news/NewsFeed.h"
#include "game/ui/PlayerPicture.h"
#include "localization/LocalizedText.h"

namespace Game {

// Tells for a moment who has raided the player just now.
class PopBalloonNotification : public Engine::Component {
public:
    static auto Fields() {
        using Self = PopBalloonNotification;
        return Engine::Members<&Self::profileImage, &Self::message>();
    }

    // Ends when it has gone again. The coins come from where they are kept.
    Engine::Routine Tell(NewsFeedAction raid, Engine::Vec3 coins);

private:
    Engine::Handle<PlayerPicture> profileImage;
    Engine::Handle<Vuderaz::Localization::LocalizedText> message;
};

}  // namespace Game
