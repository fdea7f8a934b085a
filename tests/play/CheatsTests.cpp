/*
 * Gives the commands that developers use and checks that the game and its server agree on what
 * came of them. The fixture begins a game and sends the account command before each test. Amounts
 * are mostly checked through ExpectBothToHold, which takes both sides from a single answer to
 * "balances", while further details are read from the player or asked of the server.
 */
#include "engine/drive/Commands.h"
#include "game/cheats/CheatOptions.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/season/SeasonPass.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

// What developers do to a player, seen by the game and by its server.
class CheatsTest : public ServedPlay {
protected:
    CheatsTest() {
        Begin();
        Do("account");
    }

    void ExpectBothToHold(const std::map<std::string, int>& amounts) {
        const Engine::Json balances = Do("balances");
        for (const auto& [what, amount] : amounts) {
            EXPECT_EQ(balances[what]["game"], amount) << what;
            EXPECT_EQ(balances[what]["server"], amount) << what;
        }
    }
};

TEST_F(CheatsTest, ANewPlayerStandsAnywhereWithinTenCommands) {
    hasEvents = true;
    // The constructor began a game before hasEvents was set, so another one is begun with it.
    Begin();
    Do("skip-lessons");
    ExpectBothToHold({{"coins", 0}});
    // With skip-lessons these nine make the ten commands. Their order matters for tickets: the
    // large subtraction has to leave 0, so that +40 ends at the 40 expected below.
    for (const char* command :
         {"match-level 300", "park 4 2", "coins 70000", "tokens 25", "tickets -20000", "tickets +40",
          "result lose 12 9 6 3", R"(ask leagueCheats.setScore {"value":1000})",
          R"(ask battlePassCheats.setPoints {"value":120})"})
        EXPECT_FALSE(Do(command).contains("error")) << command;
    ExpectBothToHold({{"level", 300}, {"tickets", 40}, {"coins", 70000}, {"tokens", 25}});
    EXPECT_EQ(Player().parkLevel.Get(), 4);
    EXPECT_EQ(Player().sectionLevel.Get(), 2);
    // A part of the amount may still be in the delta, so the two are added before they are
    // compared with the 9 from "result lose 12 9 6 3".
    EXPECT_EQ(Player().attackBinLevel.Get() + Player().attackBinLevelDelta.Get(), 9);
    EXPECT_EQ(LeaguesManager::Instance().PlayerLeagueData().score(), 1000);
    EXPECT_EQ(SeasonPass::Instance().Points(), 120);
    const Engine::Json state = Do("ask state.get");
    // The server's numbers come as text here, so they are compared with "4" and not with 4.
    EXPECT_EQ(state["parkState"]["parkLevel"], "4");
    EXPECT_EQ(state["bins"]["attackAmount"], "9");
    EXPECT_EQ(Do("ask league.get")["score"], "1000");
    EXPECT_EQ(Do("ask battlePass.get")["playerData"]["points"], "120");
}

TEST_F(CheatsTest, ALevelEndsThatNobodyHasPlayed) {
    GoHome();
    Do("skip-lessons");
    const int level = Player().matchLevel.Get();
    EXPECT_EQ(Do("result win 5 0 0 0 20")["nextLevel"], level + 1);
    ExpectBothToHold({{"level", level + 1}});
    Do("result lose 30");
    ExpectBothToHold({{"level", level + 1}});
    // The first number of each result adds up, for a won level as for a lost one: 5 and 30 make
    // 35.
    EXPECT_EQ(Do("ask state.get")["bins"]["shieldsAmount"], "35");
    // What the win brought has to be in before the tickets are set to 500, or it could still
    // change the 480 expected at the end.
    GoOnUntil(HasArrived, "what the level brought");
    Do("tickets 500");
    Do("result lose 0 0 0 0 -20");
    ExpectBothToHold({{"tickets", 480}});
}

TEST_F(CheatsTest, OptionsDoWhatTheySay) {
    GoHome();
    Do("skip-lessons");
    Do("free-tickets 3");
    const Engine::Json tickets = Do("free-tickets");
    EXPECT_EQ(tickets["day"], 3);
    EXPECT_EQ(tickets["ready"], true);
    Do("park 1 0");
    EXPECT_EQ(Do("complete-section")["built"], 25);
}

TEST_F(CheatsTest, APracticeLevelCountsWhenItIsWonAndCostsNothingWhenItIsLeft) {
    Do("skip-lessons");
    Do("result win");
    Do("streak 3");
    const int level = Player().matchLevel.Get();
    Do("level 12");
    Do("win");
    Until([&] { return Player().matchLevel.Get() > level; }, "the win");
    EXPECT_EQ(ServerWrapper::Instance().Status(), ServerStatus::Connected);
    const int streak = Player().streak.Get();
    EXPECT_GT(streak, 0);
    GoOnUntil(IsHomeQuiet, "a quiet home");
    // This level is left by ending the game in the middle of it. The streak noted before has to be
    // there after the restart, so leaving doesn't count as a loss.
    Do("level 12");
    Kill();
    Begin();
    Until(HasArrived, "the servers to know");
    EXPECT_EQ(Player().streak.Get(), streak);
}

TEST_F(CheatsTest, EveryOptionOfThePageIsACommand) {
    const auto& known = Engine::Commands::Current().All();
    int options = 0;
    for (const CheatPage& page : AllCheats()) {
        for (const CheatGroup& group : page.groups) {
            for (const CheatOption& option : group.options) {
                if (option.does.empty()) {
                    EXPECT_TRUE(option.IsValue()) << option.title;
                    continue;
                }
                ++options;
                // Only the first word names the command; what follows it are arguments, as in
                // "match-level 300".
                const std::string name = Engine::Words(option.does).Text(0);
                EXPECT_TRUE(known.contains(name)) << group.name << ": " << option.title;
            }
        }
    }
    // Guards against pages that are empty or nearly so, for which the loops would pass without
    // having checked much.
    EXPECT_GT(options, 100);
}

}  // namespace
}  // namespace Game
