#include "game/park/HomeSequence.h"

#include <algorithm>

#include "engine/async/Cancellation.h"
#include "engine/core/Journal.h"
#include "engine/core/Result.h"
#include "engine/scene/World.h"
#include "game/scenes/BaseScene.h"
#include "game/scenes/Transition.h"
#include "game/server/ServerWrapper.h"
#include "game/state/GlobalManager.h"
#include "game/state/ThisPlayer.h"
#include "game/ui/LoadingWheel.h"

namespace Game {

namespace {

// Into a level, say, which the server opens first.
bool IsPlayerLeaving() { return Transition::IsUnderWay() || LoadingWheel::IsShown(); }

// Without a connection the server hasn't heard of a won one.
bool IsLevelCounted() { return !GlobalManager::Instance().playerData.match3SuccessRequested.Get(); }

// A server counts the won one as soon as there is a connection again, and until then the player would get it
// once more. If it refuses even then, they go on all the same.
bool IsNextLevelAwaited() {
    const ServerWrapper& server = ServerWrapper::Instance();
    return server.HasServer() && server.Status() != ServerStatus::Connected && !IsLevelCounted();
}

int LastTry() {
    constexpr int mostRetries = 1000;
    const PlayerData& player = GlobalManager::Instance().playerData;
    return player.lastMatchLevelPlayed.Get() * mostRetries + player.lastMatchLevelRetries.Get();
}

}  // namespace

// A step that came up now would lie over the dialog or page and keep its buttons from the player.
bool HomeSequence::IsPlayerBusy() const {
    return (pages && !pages->IsAtHome()) ||
           (BaseScene::CurrentScene && BaseScene::CurrentScene->Popups().AnyPopupOpenOrComing());
}

bool HomeSequence::IsPutOff(const HomeStep& step) const {
    return step.IsInvitation() && invitedAfter.Get() == LastTry();
}

HomeStep* HomeSequence::NextDue() const {
    if (IsPlayerLeaving() || reloads.AnyOut() || ServerWrapper::Instance().IsReplaced()) return nullptr;
    const auto due = std::ranges::find_if(steps, [this](const HomeStep* step) {
        return (!step->GoesByLevel() || IsLevelCounted()) && !IsPutOff(*step) && step->IsDue() &&
               (step->ClosesDialogs() || !IsPlayerBusy());
    });
    return due == steps.end() ? nullptr : *due;
}

// In each frame, as the server may answer in the middle of a step.
void HomeSequence::LateInFrame() {
    const bool isAwaited = std::any_of(std::ranges::find(steps, current), steps.end(),
                                       [](const HomeStep* next) { return next->MustBeSeen(); });
    controls->interactable = letsPlayerGoOn && !isAwaited && !IsNextLevelAwaited();
}

Engine::Routine HomeSequence::Run() {
    steps = Object().GetAllInChildren<HomeStep>();
    while (true) {
        current = NextDue();
        letsPlayerGoOn = !current || current->LetsPlayerGoOn();
        if (current) {
            if (current->IsInvitation()) invitedAfter.Set(LastTry());
            if (pages && !pages->IsAtHome()) pages->ShowHome();
            Engine::Breadcrumb("Home shows " + current->Object().Name());
            try {
                co_await current->Show();
            } catch (const Engine::OperationCancelled&) {
                throw;
            } catch (...) {
                // It would fail again and again, and keep home from all others.
                Engine::LogError("'" + current->Object().Name() +
                                 "' can't be shown: " + Engine::Describe(Engine::CaughtException()));
                std::erase(steps, current);
            }
        }
        co_await Engine::NextFrame();
    }
}

Engine::Task<> ShowHomeAnew() {
    Engine::World& world = Engine::World::Current();
    if (world.ActiveSceneName() != "BusinessScene") co_return;
    co_await world.LoadScene("BusinessScene")->Done();
}

Engine::Wait UntilHomeStays() {
    const auto stays = [] {
        return Engine::World::Current().ActiveSceneName() == "BusinessScene" &&
               ServerWrapper::Instance().Status() == ServerStatus::Connected &&
               !HomeSequence::reloads.AnyOut();
    };
    return Engine::Until(stays, Engine::WaitPhase::Routines, ThisPlayer::Leaves());
}

}  // namespace Game
