/*
 * Plays against servers whose stored state is wiped between two runs, and checks that the player
 * keeps what the device had. Each test brings the game to a quiet home, starts or earns something
 * and notes the values. It then restarts through BeginWithForgetfulServers and compares. What the
 * player has must neither fall back nor be paid again.
 */
#include "game/park/Park.h"
#include "game/server/KeptFinish.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerBin.h"
#include "protocol/match3.pb.h"
#include "protocol/raid.pb.h"
#include "tests/play/Belongings.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

// Servers that lose their memory while something is under way.
class ForgetfulServersTest : public ServedPlay {
protected:
    void BeginAtHome() {
        Begin(PlayLongAgo);
        GetQuiet();
    }
    void GetQuiet() {
        GoHome();
        GoOnUntil(IsHomeQuiet, "a quiet home");
    }
    void BeginWithForgetfulServers(const std::function<void(Engine::PreferenceStore&)>& change = {}) {
        Kill();
        // The folder goes only after Kill and before Begin, so the next run meets servers with
        // nothing stored. The device's own store stays, apart from what change does to it.
        std::filesystem::remove_all(folder / "servers");
        Begin(change);
    }
    static int Pieces(const char* feature) { return PlayerBin::Of(feature, Player()).Pieces(); }
};

TEST_F(ForgetfulServersTest, AStageThatWasUnderWayTakesNothing) {
    enum class Since { Nothing, RunAlone, Update };
    for (const Since since : {Since::Nothing, Since::RunAlone, Since::Update}) {
        SCOPED_TRACE(static_cast<int>(since));
        BeginAtHome();
        Do("result win 0 129");
        GetQuiet();
        Do("server cut state.upgradeSectionItem");
        ASSERT_TRUE(Park::Instance().Build(0));
        Do("step 0.02");
        // Read after Build, so the stage and its price are already counted. A stage taken back or
        // charged again would show below.
        const int stages = Park::Instance().Stages(), level = Player().matchLevel.Get(),
                  tokens = Player().arcadeCoins.Get(), pieces = Pieces(FeatureNames::Attack);
        // Puts one more run between the cut answer and the loss.
        if (since == Since::RunAlone) BeginAlone();
        BeginWithForgetfulServers([&](Engine::PreferenceStore& device) {
            if (since == Since::Update) device.Delete("serversFirstMet");
        });
        EXPECT_EQ(Player().matchLevel.Get(), level);
        EXPECT_EQ(Park::Instance().Stages(), stages);
        EXPECT_EQ(Player().arcadeCoins.Get(), tokens);
        EXPECT_EQ(Pieces(FeatureNames::Attack), pieces);
        ForgetAll();
    }
}

TEST_F(ForgetfulServersTest, TheArcadeIsAsThePlayerLeftIt) {
    hasEvents = true;
    onlyEvent = "arcade";
    BeginAtHome();
    Do("result win 0 0 0 410");
    GetQuiet();
    const int tokens = Player().arcadeCoins.Get(), pieces = Pieces(FeatureNames::Arcade);
    BeginWithForgetfulServers();
    GetQuiet();
    EXPECT_EQ(Player().arcadeCoins.Get(), tokens);
    EXPECT_EQ(Pieces(FeatureNames::Arcade), pieces);
}

TEST_F(ForgetfulServersTest, ARaidThatWaitsIsPaidOnce) {
    BeginAtHome();
    const int coins = Coins();
    Do("result win 0 0 230");
    Until(HasArrived, "the servers to know");
    // Noted while the raid still waits, before the wipe. With a reward of 0 the coin check would
    // prove nothing; otherwise a second payment would give coins + 2 * reward.
    const int reward = static_cast<int>(KeptFinish::Get().raid_response().reward());
    ASSERT_GT(reward, 0);
    BeginWithForgetfulServers();
    GetQuiet();
    EXPECT_EQ(Coins(), coins + reward);
    EXPECT_EQ(Pieces(FeatureNames::Raid), 30);
}

TEST_F(ForgetfulServersTest, ThePlayersOtherDeviceGetsInWithAllItHas) {
    BeginAtHome();
    SignInOnBothDevices();
    const Belongings before = Belongings::Now();
    // This device meets the empty servers first, and the other one only afterwards.
    BeginWithForgetfulServers();
    BeginElsewhere();
    GetQuiet();
    EXPECT_EQ(Belongings::Now(), before);
}

}  // namespace
}  // namespace Game
