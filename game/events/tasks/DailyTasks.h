#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "game/events/LiveEvent.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"
#include "protocol/daily_tasks.pb.h"

namespace Game {

// A few small goals for each day. Each brings a prize and marks, which move a meter for the whole week, and
// its chests open by themselves.
class DailyTasks : public PlayerSingleton<DailyTasks>, public LiveEvent {
public:
    DailyTasks() : LiveEvent(FeatureNames::DailyTasks) {}

    const protos::DailyTasks& Told() const { return told; }
    // The player knows them by now, one way or another.
    Engine::Event<> changed;

    bool AreAllCollected() const;
    // The prize of a finished task is the player's from now on, as are the week's chests that its marks
    // reach. They are given in the order in which they are to be seen.
    std::vector<protos::PlayerAward> Collect(int place);

    // Prizes that wait.
    int Count() const override;

    void Listen() override;
    void Take(const protos::StartupResponse& answer) override;
    void Take(const protos::Match3FinishResponse&) override {}
    void Take(protos::DailyTasks tasks);
    Engine::Task<> Ask() override;
    // For trying them out: the servers know nothing of these, and say the next word.
    void Pretend(protos::DailyTasks tasks);

    // The host has shown them to the player.
    Stored<int> dailyTasksOnboardingDone{"dailyTasksOnboardingDone"};

    void WhenCreated() override;

    void ForgetPlayer();

private:
    void Report(int place) const;

    protos::DailyTasks told;
    bool isPretended = false;
};

}  // namespace Game
