/*
 * Follows one contest with three seats per group through its life. Bots fill a group that lacks
 * players, make room as players join, and don't come back when one leaves. The steps build on each
 * other: each join changes the groups that later lines expect.
 */
#include "backend/game/Contest.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct Seat : ContestSeat {
    static constexpr auto table = "seats";
};

// Three seats, in the leagues' week.
TEST_F(GameServerTest, PlayersCompeteWithTheirLikeAndWithBots) {
    Memory& memory = server.World().memory;
    Memory::Of<Seat>(memory);
    constexpr Contest contest("league", 3);
    const int week = Rules().events.calendar.NowOrNext("league", clock.UtcNow()).number;
    const std::vector<Feature> none;
    // Acts as a new player with just a tenant and an id. The player lives only for this call, so
    // what has to last, such as the seat, must be in the server's memory.
    const auto as = [&](const char* id, const auto& act) {
        TestGame game(server, "ann");
        GameGuest guest(game);
        GamePlayer player;
        player.tenant = "t";
        player.id = id;
        Turn turn{player, guest, server.World(), none};
        return act(turn);
    };
    const auto join = [&](const char* id, int division) {
        return as(id, [&](Turn& turn) { return contest.Join<Seat>(turn, week, division); });
    };
    const auto rank = [&](const Seat& own) {
        return as(own.player.c_str(), [&](Turn& turn) { return contest.Rank(turn, own, 400); });
    };
    Seat ann = join("ann", 1);
    // Time must pass for the bots to have points; ann has none and comes last.
    clock.Sleep(std::chrono::days(7));
    auto group = rank(ann);
    ASSERT_EQ(group.size(), 3u);
    EXPECT_EQ(group.back().id, "ann") << "bots have played";
    const std::string best = group.front().id;

    Seat ben = join("ben", 1);
    EXPECT_EQ(ben.place, ann.place);
    // The points are set on a copy, so only saving them lets the ranking see them.
    ben.points = 5000;
    memory.All<Seat>().Save(ben);
    group = rank(ann);
    ASSERT_EQ(group.size(), 3u);
    EXPECT_EQ(group[0].id, "ben");
    EXPECT_EQ(group[1].id, best) << "the weakest bot has made room";
    EXPECT_EQ(join("ben", 1).points, 5000) << "who comes again keeps the seat";

    // Ann, ben and cid now fill group 0. Dot opens group 1, while eve starts at 0 because each
    // division counts its own groups.
    join("cid", 1);
    EXPECT_EQ(join("dot", 1).place, 1) << "the first group is full";
    EXPECT_EQ(join("eve", 2).place, 0);
    for (const Contestant& one : rank(ann)) EXPECT_FALSE(one.id.starts_with("bot-"));

    as("ben", [](Turn& turn) { Contest::Leave<Seat>(turn); });
    server.World().players.Remove({"t", "ben"});
    EXPECT_EQ(rank(ann).size(), 2u) << "nobody takes the seat of who has left";
    // Although group 0 is down to two, fay joins dot in group 1.
    EXPECT_EQ(join("fay", 1).place, 1);
}

}  // namespace
}  // namespace Backend
