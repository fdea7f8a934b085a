#pragma once

#include <memory>
#include <string>

#include "engine/scene/Singleton.h"
#include "game/scenes/PopupStack.h"
#include "game/server/ServerStatus.h"

namespace Game {

class LoadingView;

// Stands above all scenes and tells the player what keeps the game from its server. They decide when to try
// again. At home, where nothing goes without it, a loss that takes longer is covered.
class ServerDialogs : public Engine::Singleton<ServerDialogs> {
public:
    // Makes it, if it isn't there.
    static ServerDialogs& Show();

    Popup& Open(const std::string& dialog);

    void WhenCreated() override;
    void EveryFrame() override;

private:
    void Tell(ServerStatus status);
    static bool IsHomeInUse();

    std::unique_ptr<PopupStack> dialogs;
    Engine::Handle<LoadingView> cover;
    float secondsApart = 0;
};

}  // namespace Game
