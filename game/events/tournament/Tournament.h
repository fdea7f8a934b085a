#pragma once

#include "engine/core/Result.h"
#include "game/events/LiveEvent.h"
#include "game/events/ShownTotal.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/RewardsManager.h"
#include "protocol/end_of_content.pb.h"

namespace protos {
class LeagueDivisionLeaderboard;
}

namespace Game {

// Whoever has won all levels and built all parks competes with others, week after week. Each round is one of
// the levels again, and brings points; the place at the end of the week brings a prize.
class Tournament : public PlayerSingleton<Tournament>, public LiveEvent {
public:
    Tournament() : LiveEvent(FeatureNames::Tournament) {}

    // The player is in one, which may have ended.
    bool TournamentEnabled() const { return data.has_tournament(); }
    // It has ended, and the player has yet to collect what it has brought.
    bool TournamentRewardAvailable() const;
    // Nothing is left of it, and there is more to play in a newer game.
    bool NeedsAppUpdate() const;
    // They are gains from now on, and the next tournament begins.
    std::vector<Gain> GivePlayerPrizes();

    // Everybody's place, and what it brings.
    Engine::Task<Engine::Result<protos::LeagueDivisionLeaderboard>> LoadLeaderboardFromServer();

    // The player hasn't been told of the first one yet.
    bool IsNew() const { return IsOn() && !hasBegun.Get(); }
    void Begin();

    // Home's button tells their place.
    int Count() const override { return data.player_data().ranking(); }
    int NewPoints() const override { return Points() - atHome.In(Run()); }
    Engine::Name PictureOfPoints() const override { return "things/trophy"; }
    void ShowAtHome() override { atHome.Set(Run(), Points()); }

    void Forget() override { SaveTournamentDataFromServer({}); }
    void SaveTournamentDataFromServer(const protos::EndOfContentData& told);
    void Listen() override;
    void Take(const protos::StartupResponse& told) override;
    void Take(const protos::Match3FinishResponse& answer) override;
    Engine::Task<> Ask() override;

    void WhenCreated() override;

    void ForgetPlayer() { Forget(); }

private:
    int Points() const { return static_cast<int>(data.player_data().points()); }
    protos::PlayerAward PrizeForRank(int rank) const;
    // For levels and home.
    void ShareRound() const;

    protos::EndOfContentData data;
    ShownTotal atHome{"tournamentPoints"};
    Stored<bool> hasBegun{"tournamentBegun"};
};

}  // namespace Game
