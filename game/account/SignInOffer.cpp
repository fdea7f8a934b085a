#include "game/account/SignInOffer.h"

#include "engine/async/Waits.h"
#include "engine/scene/World.h"
#include "game/account/AccountDialogs.h"
#include "game/platform/GamePlatform.h"
#include "game/scenes/BaseScene.h"
#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"
#include "game/ui/LoadingWheel.h"

namespace Game {

namespace {

// The clock may have run ahead when it was noted.
bool WasToday(Engine::DateTime then) {
    const Engine::TimeSpan passed = Engine::Clock::Current().UtcNow() - then;
    return passed >= Engine::TimeSpan::zero() && passed <= std::chrono::days(1);
}

}  // namespace

bool SignInOffer::IsDue() const {
    const bool hasPark = GlobalManager::Instance().playerData.newUserFtueComplete.Get() != 0;
    const bool hasAccount = GamePlatform::Exists() && GameInitializer::Instance().HaveMet();
    return hasPark && hasAccount && !IsSignedIn() && !WasToday(shownAt.Get());
}

Engine::Routine SignInOffer::Show() {
    shownAt.Set(Engine::Clock::Current().UtcNow());
    buttons->SetActive(true);
    replaced->SetActive(false);
    while (!hasChosen) co_await Engine::NextFrame();
    buttons->SetActive(false);
}

void SignInOffer::SignIn() { Start(AwaitSignIn()); }

Engine::Routine SignInOffer::AwaitSignIn() {
    const Engine::Task<> signingIn = Game::SignIn();
    // Who has a park elsewhere may be on the way there, and the title begins anew for them.
    while (!signingIn.IsDone() || BaseScene::CurrentScene->Popups().AnyPopupOpen() ||
           LoadingWheel::IsShown() || Engine::World::Current().IsChangingScenes())
        co_await Engine::NextFrame();
    hasChosen = true;
}

}  // namespace Game
