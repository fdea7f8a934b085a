#include "game/account/SocialLogin.h"
#include "game/scenes/BaseScene.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

struct GiftPlayTest : ServedPlay {
    void BeginAtLevel(int level) {
        Begin([level](Engine::PreferenceStore& device) {
            PlayLongAgo(device);
            device.Set("matchLevel", level);
        });
        GoHome();
    }
    void BeginAtQuietHome() {
        BeginAtLevel(40);
        Until(IsHomeQuiet, "home");
    }

    // The game has no connection meanwhile.
    void LetPass(const std::string& order) {
        Do("server maintenance");
        Do("server hangup");
        Until([] { return ServerWrapper::Instance().Status() == ServerStatus::ErrInMaintenance; },
              "the servers' pause");
        Do("step 1");
        Do("server " + order);
        Do("server maintenance off");
        Do("press Button");
        Until([] { return ServerWrapper::Instance().Status() == ServerStatus::Connected; }, "the servers");
    }
    void WaitForGift() {
        GoHome();
        Until([] { return BaseScene::CurrentScene->Popups().AnyPopupOpen(); }, "the gift");
    }
    void ComeHome() {
        Begin();
        GoOnUntil([] { return Scene() == "BusinessScene" && IsHomeQuiet(); }, "home");
    }
    static int Rockets() { return Player().powerUpData.GetPowerUpBalance(PreLevelPowerUpType::Rocket); }
    static int Tickets() { return Player().tickets.Get() + Player().ticketDelta.Get(); }
};

TEST_F(GiftPlayTest, WhoComesBackIsPaidOnceWhereverTheGameEnds) {
    BeginAtQuietHome();
    const int before = Tickets();
    LetPass("wait 14400");
    WaitForGift();
    const int now = Tickets();
    EXPECT_GT(now, before);
    Kill();
    ComeHome();
    EXPECT_EQ(Player().tickets.Get(), now);
    ComeHome();
    EXPECT_EQ(Player().tickets.Get(), now);
    Begin(Forget);
    EXPECT_EQ(Player().tickets.Get(), now) << "as the server knows it";
}

TEST_F(GiftPlayTest, ANewerGameBringsWhatWasPromised) {
    BeginAtQuietHome();
    LetPass("version 0.9.0");
    const int darts = Player().darts.Get(), rockets = Rockets();
    LetPass("version off");
    WaitForGift();
    Kill();
    ComeHome();
    EXPECT_EQ(Player().darts.Get(), darts + 1);
    EXPECT_EQ(Rockets(), rockets + 2);
}

TEST_F(GiftPlayTest, WhoSignsInIsRewardedOnceWhereverTheGameEnds) {
    // Of level 52, as they were too quick to see it there.
    BeginAtLevel(53);
    Do("set facebookIncentiveLastLevelShown 27");
    WaitForGift();
    const int before = Player().mallets.Get();
    Do("server cut profile.linkFacebook");
    TryUntil(
        {"press Button"}, [] { return SocialLogin::Instance().IsRewardWaiting(); }, "the account");
    Kill();
    ComeHome();
    EXPECT_EQ(Player().mallets.Get(), before + 1);
    ComeHome();
    EXPECT_EQ(Player().mallets.Get(), before + 1);
}

}  // namespace
}  // namespace Game
