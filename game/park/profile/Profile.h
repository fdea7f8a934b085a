#pragma once

#include <string>

#include "engine/async/Task.h"
#include "engine/core/Result.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"

namespace protos {
class Profile;
}

namespace Game {

// The name and the picture by which others know the player.
class Profile : public PlayerSingleton<Profile> {
public:
    // From now on it takes its part of what the server says.
    static void Listen();

    static constexpr const char* nameless = "LuckyPlayer";
    Stored<std::string> name{"profileName", nameless};
    Stored<int> picture{"profileImage"};  // see ProfilePictures
    // By which others find the player. None without servers.
    Stored<std::string> id{"profileId"}, code{"profileCode"};

    // Whether the player has chosen it.
    bool HasOwnName() const { return name.Get() != nameless; }
    std::string facebookId;  // whose picture it may be; none while no account is linked
    // As the component PlayerPicture takes it.
    std::string PictureName() const;
    // The player has linked an account of the social network, and may show the face from there. Who has no
    // name yet gets the first one of theirs there. Nothing changes where others can't be told.
    Engine::Task<Engine::Result<>> Link(std::string account, std::string fullName, bool isRewarded = false);
    // Refused when nothing is left of the name without the blanks around it.
    Engine::Result<> Save(const std::string& newName, int newPicture);

    void ForgetPlayer() { facebookId.clear(); }

private:
    void Take(const protos::Profile& told);
    // The face from there, if there is one.
    static Engine::Task<> TakeLinkedPicture(Engine::Handle<Profile> self);
};

}  // namespace Game
