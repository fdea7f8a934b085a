#include "game/raid/RaidAward.h"

#include "engine/async/Waits.h"
#include "engine/core/Journal.h"
#include "game/raid/RaidMinigameController.h"
#include "game/raid/RaidReferee.h"

namespace Game {

bool RaidAward::IsDue() const { return RaidReferee::Instance().IsDue(); }

bool RaidAward::MustBeSeen() const { return RaidReferee::Instance().IsWon(); }

Engine::Routine RaidAward::Show() {
    co_await ShowFull();
    if (const Engine::Result<> begun = RaidReferee::Instance().Begin(); !begun) {
        Engine::LogError("The raid can't be played: " + Engine::Describe(begun.error()));
        bin->ShowLevel();
        co_return;
    }
    co_await RaidMinigameController::Play();
}

}  // namespace Game
