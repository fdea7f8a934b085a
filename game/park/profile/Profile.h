#pragma once

#include <string>

#include "engine/core/Name.h"
#include "engine/core/Result.h"
#include "engine/scene/Singleton.h"
#include "game/state/Stored.h"

namespace Game {

// The name and the picture by which others know the player.
class Profile : public Engine::Singleton<Profile> {
public:
    Stored<std::string> name{"profileName", "LuckyPlayer"};
    Stored<int> picture{"profileImage"};  // see ProfilePictures

    Engine::Name Sprite() const;
    // Refused when nothing is left of the name without the blanks around it.
    Engine::Result<> Save(const std::string& newName, int newPicture);
};

}  // namespace Game
