#pragma once

#include <string>
#include <vector>

#include "engine/core/Result.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game {

// Shows developers how the game and its server get on: where that is, how far they have come, and all that
// has happened since the page was opened.
class ServerDebugInitializer : public Engine::Component {
public:
    static auto Fields() {
        using Self = ServerDebugInitializer;
        return Engine::Members<&Self::lamp, &Self::status, &Self::facts, &Self::steps, &Self::log,
                               &Self::good, &Self::bad>();
    }
    static auto Operations() { return Engine::Members<&ServerDebugInitializer::GoHome>(); }

    void GoHome();

    void FirstFrame() override;
    void EveryFrame() override;

private:
    void OnConnected();
    void OnReconnected();
    void OnConnectionFailed(const Engine::Exception& error);
    void OnDisconnected(const Engine::Exception& error);
    void OnKicked();
    void Tell(const std::string& text, bool isFault = false);

    Engine::Handle<Engine::Image> lamp;
    Engine::Handle<Engine::Label> status, facts, steps, log;
    Engine::Color good, bad;         // of the lamp
    std::vector<std::string> lines;  // the newest last
};

}  // namespace Game
