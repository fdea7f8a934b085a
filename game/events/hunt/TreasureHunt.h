#pragma once

#include <deque>

#include "game/events/MilestoneEvent.h"
#include "game/server/ClaimDesk.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerSingleton.h"
#include "protocol/treasure_hunt.pb.h"

namespace Game {

// Whatever the player wins lets their boat sail on, from island to island, and each has a treasure. The game
// claims it as soon as the server has told that it was reached; home shows it then.
class TreasureHunt : public PlayerSingleton<TreasureHunt>, public MilestoneEvent {
public:
    TreasureHunt();

    // Those who sail beside the player.
    const std::vector<protos::TreasureHuntPlayer>& Others() const { return others; }
    // Whether the player has ever found one.
    bool HasTreasure() const { return hasFound.Get(); }

    // Who has been everywhere may still look at the sea.
    bool IsOn() const override { return LiveEvent::IsOn(); }
    bool IsOutOfDate() const override { return true; }
    // Once a day.
    bool HasNews() const override;
    bool HasPrize() const override { return !found.empty(); }
    std::optional<WaitingPrizes::Prize> CollectPrize() override;
    void ShowInDialog(int newTotal) override;
    Engine::Name PictureOfPoints() const override { return "events/boat"; }
    Engine::Name PictureOfPrizes() const override { return "events/treasure-map"; }
    std::string FirstLook() const override { return lastSeen.Get() > 0 ? "" : Dialog(); }

    void Listen() override;
    void Take(const protos::StartupResponse&) override { Ask(); }
    void Take(const protos::Match3FinishResponse&) override {}
    Engine::Task<> Ask() override;
    void Take(const protos::TreasureHunt& told);
    // The treasures of the last islands that were reached, which home shows then.
    ClaimDesk::Prizes Find(const protos::TreasureHuntCollectResponse& answer);

    void ForgetPlayer();

private:
    void Report(const WaitingPrizes::Prize& treasure) const override;

    std::vector<protos::TreasureHuntPlayer> others;
    // The player has them; they are still to be seen.
    std::deque<WaitingPrizes::Prize> found;
    Stored<int> lastSeen{"VududodAdevarez"};  // on which day, counted from 1970
    Stored<bool> hasFound{"VududodAdevarezRewarded"};
};

}  // namespace Game
