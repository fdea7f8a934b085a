/*
 * Plays a game against the test server and compares what it is told at its start with the gifts it
 * should get: a bonus after an absence, a gift for an update, and a reward for linking an account.
 * A gift is settled in two steps. Start tells of it, and the request for the configurations, sent
 * by GoOn, shows that the game has heard it. Without GoOn a later start tells the same again, so
 * the tests place or omit that call deliberately.
 */
#include "protocol/configuration.pb.h"
#include "protocol/profile.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/routes/ProfileRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

// What players are given without having won it.
struct GiftTest : GameServerTest {
    // As a game does once it has taken what it was told at its start.
    void GoOn() { ann.Ask(ConfigurationRoutes::GetConfigs); }
    // The game is closed for so long, and begins again.
    protos::StartupResponse ComeBackAfter(int days) {
        ann.Leave();
        clock.Sleep(std::chrono::days(days));
        return ann.Start();
    }
    static std::vector<int> Amounts(const google::protobuf::RepeatedPtrField<protos::PlayerAward>& awards) {
        std::vector<int> amounts;
        for (const protos::PlayerAward& award : awards) amounts.push_back(static_cast<int>(award.quantity()));
        return amounts;
    }
    // Reading a bonus that isn't set gives protobuf's empty default, so an empty list alone
    // doesn't show whether the message was there.
    static std::vector<int> BonusIn(const protos::StartupResponse& told) {
        return Amounts(told.welcome_back_bonus().awards());
    }

    TestGame ann{server, "ann"};
};

TEST_F(GiftTest, WhoComesBackIsWelcomedByHowLongTheyWereAway) {
    ann.Start();
    EXPECT_TRUE(BonusIn(ComeBackAfter(100)).empty()) << "they had hardly begun";
    Change("ann", [](GamePlayer& player) { player.matchLevel = 6; });
    const std::vector<int> none, small{300, 5000}, large{1500, 20'000};
    // Each pass ends with GoOn, so the absences don't add up. Six days bring the message without
    // awards, 7 and 13 the small bonus, 400 the large one.
    for (const auto& [days, bonus] : {std::pair(6, none), {7, small}, {13, small}, {400, large}}) {
        const protos::StartupResponse told = ComeBackAfter(days);
        GoOn();
        EXPECT_TRUE(told.has_welcome_back_bonus());
        EXPECT_EQ(BonusIn(told), bonus) << days;
    }
    Change("ann", [](GamePlayer& player) { player.coinsOfAWin = 3000; });
    // Eight days bring the small bonus. Its second amount is now five times the 3000 of a win,
    // while the first stays at 300.
    EXPECT_EQ(BonusIn(ComeBackAfter(8)), (std::vector{300, 15'000})) << "it grows with what they earn";
}

TEST_F(GiftTest, TheWelcomeIsToldUntilItWasHeard) {
    ann.Start();
    Change("ann", [](GamePlayer& player) { player.matchLevel = 6; });
    // Declarators are initialized from left to right, so the long absence comes first and the
    // immediate restart second.
    const protos::StartupResponse first = ComeBackAfter(30), second = ComeBackAfter(0);
    EXPECT_EQ(BonusIn(second), BonusIn(first));
    EXPECT_FALSE(BonusIn(second).empty());
    EXPECT_EQ(second.welcome_back_since_utc().seconds(), first.welcome_back_since_utc().seconds())
        << "it is still the same";
    GoOn();
    EXPECT_TRUE(BonusIn(ComeBackAfter(0)).empty());
    GoOn();
    ann.Leave();
    clock.Sleep(std::chrono::days(30));
    // This signs in without asking for the start, so no bonus is told. The 30 days must outlast
    // it, or the start right after would find no absence.
    ann.Ask(AuthenticationRoutes::Authenticate, ann.Credentials());
    EXPECT_EQ(BonusIn(ComeBackAfter(0)), BonusIn(first)) << "the line broke before the game was told";
}

TEST_F(GiftTest, AnUpdateBringsWhatWasPromisedForIt) {
    const std::vector<int> none, gift{300, 2, 2, 1};
    struct Case {
        const char* version;
        std::vector<int> promised, received;
    };
    // The order matters, as the player's state carries over from row to row. 0.10.0 is paid once
    // and still promises the next gift, and 1.0.0 pays that one. Compared as text, 0.10.0 would
    // come before 0.9.0.
    for (const auto& [version, promised, received] :
         std::vector<Case>{{"0.9.0", gift, none},
                           {"0.10.0", gift, gift},  // newer, but not the newest
                           {"0.10.0", gift, none},
                           {"1.0.0", none, gift},
                           {"1.0.0", none, none},
                           {"1.1.0", none, none}}) {
        ann.Leave();
        ann.Update(version);
        for (const char* time : {"told", "told again, as nobody has heard it"}) {
            const auto told = ann.Start().app_update_incentive();
            EXPECT_EQ(told.enabled(), !promised.empty()) << version;
            EXPECT_EQ(Amounts(told.awards_if_update()), promised) << version;
            EXPECT_EQ(Amounts(told.awards_received()), received) << version << ' ' << time;
        }
        GoOn();
    }
}

TEST_F(GiftTest, AnUpdateIsPaidOnOneDeviceOnly) {
    TestGame tablet(server, "ann", "tablet");
    for (TestGame* game : {&ann, &tablet}) {
        game->Update("0.9.0");
        EXPECT_TRUE(game->Start().app_update_incentive().enabled());
        game->Leave();
    }
    ann.Update("1.0.0");
    EXPECT_FALSE(ann.Start().app_update_incentive().awards_received().empty());
    ann.Leave();
    // Nobody knows yet whether it got there, and the old game on the other device promises nothing more.
    EXPECT_FALSE(tablet.Start().has_app_update_incentive());
    tablet.Leave();
    tablet.Update("1.0.0");
    // The tablet is now updated as well, but the gift belongs to the player and went out through
    // the other device.
    EXPECT_FALSE(tablet.Start().has_app_update_incentive());
}

TEST_F(GiftTest, ItCountsHowOftenSigningInWasRewarded) {
    // Returning by auto copies the message. A reference would outlive the response of Start that
    // it points into.
    const auto link = [this] { return ann.Start().player_data().incentives().facebook_link(); };
    EXPECT_EQ(Amounts(link().possible_rewards().awards()), (std::vector{500, 1, 2}));
    // The link without a reward must come first: it leaves the count at 0, and the rewarded one
    // raises it to 1.
    for (const bool isRewarded : {false, true}) {
        protos::ProfileFacebookLinkRequest request;
        request.set_facebook_id("ann");
        request.set_incentivized(isRewarded);
        ann.Ask(ProfileRoutes::LinkFacebook, request);
        EXPECT_EQ(link().count(), isRewarded ? 1 : 0);
    }
    EXPECT_EQ(link().last_at().seconds(), clock.UtcNow().UnixSeconds());
}

}  // namespace
}  // namespace Backend
