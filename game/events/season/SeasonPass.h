#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "game/events/LiveEvent.h"
#include "game/events/ShownTotal.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerSingleton.h"
#include "protocol/battle_pass.pb.h"

namespace Game {

// Won levels bring points, which lead from gift to gift, a whole season long. Whoever has bought the pass
// finds a second one at each milestone.
class SeasonPass : public PlayerSingleton<SeasonPass>, public LiveEvent {
public:
    SeasonPass() : LiveEvent(FeatureNames::SeasonPass) {}

    enum class Lane { Free, Pass };
    enum class Gift { Locked, Waiting, Collected };

    const auto& Milestones() const { return told.details().milestones(); }
    // Whoever still shows the season before may ask for one that this has no more: it is empty.
    const protos::BattlePassMilestone& MilestoneAt(int place) const;
    bool IsOn() const override { return !Milestones().empty() && LiveEvent::IsOn(); }
    int Points() const { return static_cast<int>(told.player_data().points()); }
    bool HasPass() const { return IsOn() && told.player_data().is_premium(); }

    // Where so many points lie: past some milestones, and somewhere on the way to the next one. Beyond the
    // last, that way is done.
    struct Place {
        int reached = 0;  // milestones
        int done = 0, length = 1;
        float Share() const { return static_cast<float>(done) / static_cast<float>(length); }
    };
    Place PlaceOf(int points) const;

    const protos::PlayerAward& PrizeOf(int milestone, Lane lane) const;
    Gift StateOf(int milestone, Lane lane) const;
    // Nothing is left to be won.
    bool IsComplete() const;

    // It is the player's when this succeeds, and even if nobody waits for it any more.
    Engine::Task<Engine::Result<protos::PlayerAward>> Collect(int milestone, Lane lane);

    // It was bought. The offer that the player took, for analytics.
    Engine::Event<> opened;
    std::string foundAt = "Store";

    // How far its dialog has shown the points.
    int PointsInDialog() const { return inDialog.In(Run()); }
    void ShowInDialog();

    // Home counts gifts that wait.
    int Count() const override;
    // A new season, until it was looked at or the first points have come.
    bool HasNews() const override;
    std::string FirstLook() const override { return hasSeen.Get() ? "" : "events/SeasonPass"; }
    int NewPoints() const override { return Points() - atHome.In(Run()); }
    Engine::Name PictureOfPoints() const override { return "things/battle-pass"; }
    void ShowAtHome() override { atHome.Set(Run(), Points()); }

    void Listen() override;
    void Take(const protos::StartupResponse& answer) override;
    void Take(const protos::Match3FinishResponse& answer) override;
    Engine::Task<> Ask() override;

    void WhenCreated() override;

    void ForgetPlayer();

private:
    void Take(protos::BattlePass answer);
    void Mark(int milestone, Lane lane, bool isClaimed);
    // The player was handed a pass.
    Engine::Task<> OpenPass();
    void Report(int milestone, Lane lane, const protos::PlayerAward& prize) const;

    protos::BattlePass told;
    ShownTotal atHome{"BattlePassPoints"}, inDialog{"BattlePassLastPoints"};
    Stored<bool> hasSeen{"BattlePassFtue"};
};

}  // namespace Game
