#include "game/events/WaitingPrizes.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/friends/Friends.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/friends/FriendsReferralMeterMilestone.h"
#include "game/park/profile/Profile.h"
#include "tests/play/OtherGame.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

// Ann plays here, and Ben in a game of his own.
class FriendsPlayTest : public ServedPlay {
protected:
    static auto Named(const char* name, int level) {
        return [=](Engine::PreferenceStore& device) {
            PlayLongAgo(device);
            device.Set("profileName", name);
            device.Set("matchLevel", level);
        };
    }
    bool Shows(const std::string& text) { return Do("texts").dump().find(text) != std::string::npos; }
    void BeginBen(int level) {
        ben.Begin(Named("Ben", level));
        ben.Do("events off");
        // The button tries again where the servers took too long.
        ben.TryUntil(
            {"press Button"}, [&] { return ben.Do("account")["connected"] == true; }, "his servers");
    }
    bool IsBenHome() {
        const Engine::Json state = ben.Do("state");
        return state["scene"] == "BusinessScene" && state["dialogs"].empty() &&
               ben.Get("hasUntoldBalances") == 0;
    }
    void LetBenGoHome() {
        ben.TryUntil(
            {"press GuestButton", "press NotNowButton", "press CloseButton", "press ContinueButton",
             "press CollectButton"},
            [&] { return IsBenHome(); }, "home");
    }
    void Turn(const std::string& page) {
        const std::string press = "press " + page;
        TryUntil(
            {press.c_str()}, [&] { return Do("state")["page"] == page; }, page);
        Do("step 0.5");
    }
    // Each run of the game has its own.
    static FriendsReferralManager& Referrals() { return FriendsReferralManager::Instance(); }
    std::string MakeLink() {
        const auto making = Referrals().CreateShortLink();
        Until([&] { return making.IsDone(); }, "a link");
        return making.Get() ? *making.Get() : "";
    }

    OtherGame ben{folder / "servers", folder / "ben"};
};

TEST_F(FriendsPlayTest, PlayersMeetAndAreGivenSomethingForWhomTheyBring) {
    BeginBen(14);
    LetBenGoHome();
    Begin(Named("Ann", 40));
    GoHome();
    TryUntil({"press CloseButton"}, IsHomeQuiet, "a quiet home");

    // She finds him among the new faces, and he agrees. Each sees at once what the other does. What the
    // server refuses hasn't happened.
    ben.TryUntil(
        {"press Friends"}, [&] { return ben.Shows("Requests"); }, "his friends");
    ben.Do("press Requests");
    Turn("Friends");
    Until([&] { return Friends::Instance().All().suggested_size() == 1; }, "new faces");
    // Nothing that she looks at goes because the page asks again.
    const Engine::Handle gift(Engine::World::Current().FindOfType<FriendsReferralMeterMilestone>());
    const auto asking = Friends::Instance().Fetch();
    Until([&] { return asking.IsDone(); }, "the same");
    EXPECT_TRUE(gift);
    Do("press Requests");
    Do("step 0.5");
    Do(R"(ask profile.update {"playerName":"Anna"})");
    ben.TryUntil(
        {}, [&] { return ben.Shows("Anna"); }, "her new name");
    ben.Do("server refuse friends.invite");
    TryUntil(
        {"press AskButton"}, [&] { return Friends::Instance().All().invited_size() == 1; }, "an answer");
    ben.Do("server refuse friends.accept");
    ben.TryUntil(
        {"press AcceptButton"}, [&] { return ben.Shows("One of you has no room for another friend."); },
        "the server's no");
    ben.TryUntil(
        {"press AcceptButton"}, [&] { return ben.Shows("Friends!"); }, "her request");
    Until([&] { return Shows("Friends!"); }, "his answer");
    ben.Do("press MyFriends");
    ben.TryUntil(
        {}, [&] { return ben.Shows("Ann"); }, "Ann");
    ben.TryUntil(
        {"press Park"}, [&] { return ben.Do("state")["page"] == "Park"; }, "his park");

    // He comes by her link besides, and counts once he has come far enough.
    ben.Do("service deep-link open " + MakeLink());
    const auto isPlaying = [&] { return ben.Do("state").value("state", "") == "Playing"; };
    ben.TryUntil({"press ContinueButton", "press PlayButton", "press LevelButton"}, isPlaying, "a level");
    ben.Do("win");
    LetBenGoHome();
    // Her game has heard of it, and ends before it could tell her.
    Until([] { return !Referrals().newcomers.Get().empty(); }, "the news");
    Kill();
    Begin();
    GoHome();
    TryUntil(
        {"press CloseButton"}, [&] { return Shows("New in the park!"); }, "her new friend");
    TryUntil({"press CloseButton"}, IsHomeQuiet, "home after the greeting");
    EXPECT_TRUE(Referrals().HasUnclaimedPrize());

    // Her gift comes once, though its answer is lost and the game ends.
    const int coins = Player().coins.Get();
    Turn("Friends");
    ben.Do("server cut friends.claimReferralPrizes");
    Do("press InviteButton");
    Kill();
    Begin();
    GoHome();
    TryUntil({"press CloseButton"}, IsHomeQuiet, "home after the loss");
    EXPECT_EQ(Player().coins.Get(), coins + 10'000);
    EXPECT_EQ(Referrals().claimed.Get(), 1);
    EXPECT_FALSE(Referrals().HasUnclaimedPrize());

    // Friends can be attacked, too.
    ben.Do("server meet bots");
    EnterLevel();
    Do("win 0 100 0");
    GoOnUntil([] { return Scene() == "AttackScene"; }, "a rival", {"press CloseButton"});
    TryUntil(
        {"press OtherRival", "press Friends"}, [&] { return Shows("Ben"); }, "her friends");
}

TEST_F(FriendsPlayTest, FriendsMeetInTheLeagueAndAtSea) {
    BeginBen(50);
    hasEvents = true;
    Begin(Named("Ann", 50));
    GoHome();
    Do(R"(ask friendsCheats.addFriend {"value":")" + ben.Do("account")["id"].get<std::string>() + "\"}");
    GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"});

    // At the weekend both set sail.
    const std::string before = TreasureHunt::Instance().Run();
    ben.Do("server event treasure-hunt");
    ben.Do("server hangup");
    ben.Do("reload");
    ben.Do("ask treasureHunt.get");
    const auto isOn = [&] {
        return TreasureHunt::Instance().IsOn() && TreasureHunt::Instance().Run() != before;
    };
    Until(isOn, "the hunt");
    GoOnUntil(IsHomeQuiet, "home after the week", {"press CloseButton"});
    // Whoever was without a connection for a while is shown home anew, perhaps only now.
    TryUntil(
        {"press TreasureHunt"}, [&] { return Shows("Ben"); }, "his boat");
    TryUntil(
        {"press CloseButton"}, [&] { return IsHomeQuiet() && !Shows("Ben"); }, "home after the hunt");
    TryUntil(
        {"press Leagues"}, [&] { return Shows("Ben"); }, "his place");
}

TEST_F(FriendsPlayTest, WhoSignsInIsKnownByNameAndMeetsTheirFriends) {
    BeginBen(40);
    ben.Do("service sign-in succeed facebook ben");
    ben.Do("connect facebook");
    const auto isLinked = [&] { return ben.Do("log").dump().find("FacebookConnected") != std::string::npos; };
    ben.TryUntil({}, isLinked, "his account");

    Begin(Named(Profile::nameless, 40));
    Do("service sign-in succeed facebook ann");
    Do("service sign-in call facebook Rosa Maria Lee");
    Do("service sign-in befriend facebook ben");
    Do("connect facebook");
    Until([] { return Friends::Instance().All().friends_size() == 1; }, "Ben");
    EXPECT_EQ(Friends::Instance().All().friends(0).name(), "Ben");
    EXPECT_EQ(Profile::Instance().name.Get(), "Rosa");
}

}  // namespace
}  // namespace Game
