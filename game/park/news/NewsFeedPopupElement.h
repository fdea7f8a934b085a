#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/park/news/NewsFeed.h"
#include "game/ui/PlayerPicture.h"
#include "localization/LocalizedText.h"

namespace Game {

// One line of the news: who it was, what they did, and how long ago.
class NewsFeedPopupElement : public Engine::Component {
public:
    static auto Fields() {
        using Self = NewsFeedPopupElement;
        return Engine::Members<&Self::profileImage, &Self::profileName, &Self::timeLabel, &Self::actions,
                               &Self::raidedCoins>();
    }

    void Set(const NewsFeedAction& action);

private:
    Engine::Handle<PlayerPicture> profileImage;
    Engine::Handle<Engine::Label> profileName;
    Engine::Handle<Vuderaz::Localization::LocalizedText> timeLabel;
    // What tells of a raid, of an attack, and of one that a shield held off.
    std::vector<Engine::Handle<Engine::SceneObject>> actions;
    Engine::Handle<Vuderaz::Localization::LocalizedText> raidedCoins;
};

}  // namespace Game
