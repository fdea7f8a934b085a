#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

class PlatformApplicationEvents;
class TrackingTransparency;

// Stands for what the social network would have every game run. It does nothing but write down what it's
// told. Several services need it: whoever asks first has it started, and all are called back when it's ready.
class Facebook {
public:
    Facebook(PlatformApplicationEvents& events, TrackingTransparency& tracking, PlatformLogger logger);
    void Dispose();

    // Called back inside this call when it is ready already.
    void Init(std::function<void()> onInitComplete = {}, std::function<void(bool isShown)> onHide = {});
    void LogIn(const std::vector<std::string>& permissions) const;

    bool IsReady() const { return state == State::InitFinished; }
    // What the player has paid with money.
    static void LogPurchase(float price, const std::string& currency);
    // It covers the game with a page of its own, or gives it back.
    void ShowGame(bool isShown) const;

    // By which it knows this device, whoever plays.
    static std::string AnonymousId();
    // What a sign-in asks for.
    static const std::vector<std::string> readPermissions;

private:
    enum class State { Uninitialized, InitCalled, InitFinished };

    void Finish();

    PlatformApplicationEvents& events;
    TrackingTransparency& tracking;
    PlatformLogger logger;
    State state = State::Uninitialized;
    Engine::Subscription frames;
    Engine::Event<> initCompleted;
    Engine::Event<bool> gameHidden;
};

}  // namespace Vuderaz::Platform
