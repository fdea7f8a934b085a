#pragma once

#include "engine/core/Event.h"
#include "game/events/LiveEvent.h"
#include "game/events/ShownTotal.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"
#include "protocol/league.pb.h"

namespace Game {

// How a league has ended for the player, which they are about to see.
struct LeagueOutcome {
    static auto Fields() {
        using Self = LeagueOutcome;
        return Engine::Members<&Self::result, &Self::from, &Self::to, &Self::reward>();
    }

    protos::LeagueResult result{};
    protos::LeagueDivision from{}, to{};
    protos::PlayerAward reward;
};

// For a week, the player competes with a few others of their division. The best rise to the next one, and the
// last fall: see LeaguesDivisionsData.
class LeaguesManager : public PlayerSingleton<LeaguesManager>, public LiveEvent {
public:
    LeaguesManager() : LiveEvent(FeatureNames::Leagues) {}

    // The player is in a league, which may have ended.
    bool IsLeagueEnable() const { return !Run().empty() && IsOpen(); }
    const protos::PlayerLeagueData& PlayerLeagueData() const { return data; }
    // From its end until the server says how it has ended, the results are being calculated.
    protos::LeagueStatus Status() const;

    // As it was told last. Whoever shows it asks for a newer one.
    const protos::LeagueDivisionLeaderboard& LeagueDivisionLeaderboard() const { return leaderboard; }
    Engine::Event<> onLeagueDivisionLeaderboardUpdated;
    Engine::Task<> UpdateLeagueLeaderboard();
    // The ranking is that of a league which has ended, and the player hasn't seen it.
    bool IsFinalStandingReady() const { return IsLeagueEnable() && isLeaderboardFinal; }

    // The player has seen it. What it has brought is theirs by the time this ends, and the next league
    // begins.
    static Engine::Task<> AckLeagueResult();
    // What it has brought. The player goes on in the next league.
    protos::PlayerAwards GoOn(const protos::LeagueAckFinishResponse& answer);
    // What is still to be celebrated. It is no news any more for who has gone on elsewhere.
    Stored<LeagueOutcome> outcome{"leagueOutcome"};
    bool HasOutcome() const { return outcome.Get().to && outcome.Get().to == data.division(); }

    int NewPoints() const override { return static_cast<int>(data.score()) - shownPoints.In(Run()); }
    Engine::Name PictureOfPoints() const override { return "things/league-points"; }
    void ShowAtHome() override { shownPoints.Set(Run(), static_cast<int>(data.score())); }

    void SendLeagueStartAnalytic() const;

    void SetPlayerLeagueData(const protos::PlayerLeagueData& told);
    void Listen() override;
    void Take(const protos::StartupResponse& told) override;
    void Take(const protos::Match3FinishResponse& answer) override;
    Engine::Task<> Ask() override;

    void WhenCreated() override;

    void ForgetPlayer();

private:
    void SetLeagueDivisionLeaderboardData(const protos::LeagueDivisionLeaderboard& told);
    void SendLeagueFinishAnalytic(const protos::PlayerAward& reward,
                                  protos::LeagueDivision newDivision) const;

    protos::PlayerLeagueData data;
    protos::LeagueDivisionLeaderboard leaderboard;
    bool isLeaderboardFinal = false;
    ShownTotal shownPoints{"leaguePointsShown"};
};

}  // namespace Game
