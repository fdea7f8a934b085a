#pragma once

#include <string>

#include "engine/ui/Image.h"
#include "game/ui/LinkedPictures.h"

namespace Game {

// Shows a player's face on the image beside it. All faces on all screens are shown by this one.
class PlayerPicture : public Engine::Component {
public:
    // By its name; see ProfilePictures.h. One of the social network takes the place of ours when it has come.
    void Show(const std::string& newName);

private:
    static Engine::Task<> Load(Engine::Handle<PlayerPicture> self, std::string name);

    std::string name;
    std::shared_ptr<const LinkedPictures::Shown> linked;
};

}  // namespace Game
