#pragma once

#include <algorithm>
#include <optional>

#include "backend/game/LiveEvent.h"
#include "protocol/leaderboard.pb.h"
#include "rules/events/ContestBots.h"

namespace Backend {

// With this begins what a contest remembers of each who takes part in one of its runs:
//
//     struct LeagueSeat : ContestSeat {
//         static constexpr auto table = "leagueSeats";
//     };
//
// It goes into the feature's list of records. Seats outlive the run for two years: who has been away for so
// long still sees how it ended, and is ranked by the others.
struct ContestSeat {
    static constexpr auto key = "tenant, number, division, place, player";
    // With all columns in it: the database would else look through the whole tenant instead.
    static constexpr auto alsoBy = "tenant, player, points";
    static auto Fields() {
        return Engine::Members<&ContestSeat::tenant, &ContestSeat::number, &ContestSeat::division,
                               &ContestSeat::place, &ContestSeat::player, &ContestSeat::points>();
    }
    std::string tenant;
    int number = -1;   // of the run
    int division = 0;  // players meet only their like
    int place = 0;     // the group among those of the division
    std::string player;
    int points = 0;
};

// Somebody in a group, and how far they are.
struct Contestant {
    std::string id;  // a player's, or a bot's
    int points = 0;
};
// From 1 on.
int RankOf(const std::string& player, const std::vector<Contestant>& ranking);
protos::LeaderboardEntry Describe(const Turn& turn, const Contestant& one, int rank);

// An event in which small groups of players compete. As long as others are missing, bots have their seats;
// whoever comes takes the weakest bot's.
class Contest {
public:
    // By the name of its event: "league". Bots' points come in steps of as many.
    constexpr Contest(const char* name, int seats, int step = 5) : name(name), seats(seats), step(step) {}

    // The player gets a seat in a run. Whoever has one keeps it.
    template <class Seat>
    Seat Join(Turn& turn, int number, int division) const {
        if (const std::optional<Seat> known = Find<Seat>(turn, number, division)) return *known;
        Seat own;
        own.tenant = turn.player.tenant;
        own.player = turn.player.id;
        own.number = number;
        own.division = division;
        RecordTable<Seat>& all = turn.world.memory.template All<Seat>();
        const std::vector<Seat> last =
            all.Find("WHERE tenant = ? AND number = ? AND division = ? ORDER BY place DESC LIMIT ?",
                     {own.tenant, number, division, seats});
        if (!last.empty()) own.place = last.front().place;
        if (std::ranges::count(last, own.place, &Seat::place) == seats) ++own.place;
        all.Save(own);
        // A few at a time, so that nobody has to wait for it.
        constexpr int runsRemembered = 110, atOnce = 50;
        all.Remove("WHERE tenant = ? AND number < ? LIMIT ?", {own.tenant, number - runsRemembered, atOnce});
        return own;
    }

    // The player's account is about to go. Were a bot to take the seat, with all its points, others would
    // lose their place to it. So it stays taken, by nobody.
    template <class Seat>
    static void Leave(const Turn& turn) {
        RecordTable<Seat>& all = turn.world.memory.template All<Seat>();
        const std::string nobody = NewNobody();
        for (Seat& seat : all.Find(ownSeats, {turn.player.tenant, turn.player.id})) {
            seat.player = nobody;
            all.Save(seat);
        }
    }

    // The player's seat in a run; none if they have no part in it.
    template <class Seat>
    std::optional<Seat> Find(const Turn& turn, int number, int division) const {
        // There are few of the player's, and many in the run: the plus keeps the database from beginning
        // there.
        const std::vector<Seat> own = turn.world.memory.template All<Seat>().Find(
            std::string(ownSeats) + " AND +number = ? AND +division = ?",
            {turn.player.tenant, turn.player.id, number, division});
        return own.empty() ? std::nullopt : std::optional(own.front());
    }

    // All of the player's group, the best first. Of equals, the player comes first, and bots last.
    template <class Seat>
    std::vector<Contestant> Rank(const Turn& turn, const Seat& own, int bestBot) const {
        std::vector<Contestant> group{{own.player, own.points}};
        for (const Seat& seat : turn.world.memory.template All<Seat>().Find(
                 "WHERE tenant = ? AND number = ? AND division = ? AND place = ?",
                 {own.tenant, own.number, own.division, own.place})) {
            if (seat.player != own.player) group.push_back({seat.player, seat.points});
        }
        AddBots(turn, own, bestBot, group);
        std::erase_if(group, [](const Contestant& one) { return IsNobody(one.id); });
        std::ranges::stable_sort(group, std::ranges::greater(), &Contestant::points);
        return group;
    }

private:
    static constexpr auto ownSeats = "WHERE tenant = ? AND player = ?";
    static std::string NewNobody();
    static bool IsNobody(const std::string& id);
    void AddBots(const Turn& turn, const ContestSeat& own, int bestBot, std::vector<Contestant>& group) const;

    const char* name;
    int seats, step;
};

}  // namespace Backend
