/*
 * Presses the buttons of the settings and the title to link, delete and recover an account, with
 * servers that sometimes refuse or drop a request. Each test starts with a game already begun by
 * the fixture and mostly goes through OpenSettings first. The account's id, noted early, is the
 * yardstick: it tells whether the player is still the same, a new one, or the old one come back.
 * Server orders are given just before the press whose request they are meant for.
 */
#include "engine/storage/Files.h"
#include "game/account/AccountDialogs.h"
#include "game/park/profile/Profile.h"
#include "localization/Localizer.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/accounts/providers/LocalSignIn.h"
#include "platform/core/VuderazPlatform.h"
#include "protocol/profile.pb.h"
#include "protocol/routes/ProfileRoutes.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using Rivoze::Server::Routes::ProfileRoutes;

class SettingsTest : public ServedPlay {
protected:
    // Begin runs within the constructor, so the fixture's fields still have their defaults: no
    // events, no offers and no time ahead. A test that needs others has to set them and begin
    // again.
    SettingsTest() { Begin(); }

    static std::string Account() {
        return GamePlatform::Current().Services().Get<Vuderaz::Platform::PlatformPlayer>().AccountId();
    }
    void OpenSettings() {
        const auto isAtHome = [] { return Engine::World::Current().ActiveSceneName() == "BusinessScene"; };
        Until(isAtHome, "home");
        Do("skip-lessons");
        Do("set matchLevel 6");
        // Home is entered anew once the lessons are skipped and the level is set, so that it
        // starts out with both. The steps after it give each screen time to open before the next
        // press.
        Do("scene BusinessScene");
        Do("step 1.5");
        Do("press ProfileButton");
        Do("step 0.5");
        Do("press Settings");
        Do("step 0.5");
    }
};

TEST_F(SettingsTest, AnAccountIsLinkedAndDeletedByItsButtons) {
    OpenSettings();
    const std::string first = Account();
    Do("press SignInButton");
    // Being signed in isn't enough: the loading wheel has to be gone as well before the next
    // button is pressed.
    const auto isLinked = [] { return IsSignedIn() && !Engine::World::Current().Find("/LoadingWheel"); };
    Until(isLinked, "the account to be linked");

    // Who thinks better of it keeps everything.
    Do("press DeleteButton");
    Do("step 0.5");
    // The question has two answers: Button keeps the account, and ButtonRed, further down, deletes
    // it.
    Do("press Button");
    Do("step 0.5");
    EXPECT_EQ(Account(), first);

    Do("press DeleteButton");
    Do("step 0.5");
    Do("press ButtonRed");
    // The new id may be there before home is, so both are waited for.
    Until([&] { return Account() != first && Engine::World::Current().ActiveSceneName() == "BusinessScene"; },
          "a new player at home");
    Until([] { return ServerWrapper::Instance().Status() == ServerStatus::Connected; }, "the servers");
    // The one who is gone stands in nobody's way.
    SignIn();
    Until(isLinked, "the new account to be linked");
}

TEST_F(SettingsTest, AnAccountIsLinkedWhollyOrNotAtAll) {
    OpenSettings();
    // The picture is noted before the attempt, so that the end can show that a refused link leaves
    // no face, no id and no sign-in behind.
    const std::string face = Profile::Instance().PictureName();
    Do("server refuse profile.linkFacebook");
    Do("press SignInButton");
    // The text is looked up as the game shows it, so the test doesn't depend on the wording.
    const std::string problem = Vuderaz::Localization::Localizer::Localize("facebook_failed_connect");
    Until([&] { return Do("texts").dump().find(problem) != std::string::npos; }, "the refusal");
    EXPECT_FALSE(IsSignedIn());
    EXPECT_EQ(Profile::Instance().PictureName(), face);
    EXPECT_EQ(Profile::Instance().facebookId, "");
}

TEST_F(SettingsTest, ALostParkIsFoundAgain) {
    OpenSettings();
    const std::string account = Account();
    // Picture 3 is the one that is expected below as "ProfilePics/pic03".
    ASSERT_TRUE(Profile::Instance().Save("Mia", 3));
    Do("press SignInButton");
    Until([] { return IsSignedIn() && !Engine::World::Current().Find("/LoadingWheel"); }, "the link");
    // The account there has a face as well, but the player has chosen one.
    const std::string face = "ProfilePics/pic03";
    EXPECT_EQ(Profile::Instance().PictureName(), face);
    // The server has to have answered the profile's update before the device is wiped, or the name
    // and face might not be there to be found again.
    Until([] { return !ServerWrapper::Instance().IsAnswerDue(ProfileRoutes::Update); }, "others to see it");

    // The game is installed anew.
    Begin([](Engine::PreferenceStore& store) {
        store.DeleteAll();
        std::filesystem::remove_all(Engine::Files::Current().PathOf("Production-Data"));
    });
    OpenSettings();
    // Without a new account here the recovery below would prove nothing.
    ASSERT_NE(Account(), account);
    const auto isSaid = [this](const char* key) {
        return Do("texts").dump().find(Vuderaz::Localization::Localizer::Localize(key)) != std::string::npos;
    };
    // This answers the first question and stops at the second, leaving it open. The server's order
    // can then be given so that it meets the second answer.
    const auto answerFirst = [&] {
        TryUntil(
            {"press SignInButton", "press Button"}, [&] { return isSaid("recovering_your_old_progress"); },
            "both questions");
        Do("step 1");
    };
    // Who isn't let in there can try again, and so can those whose game ends meanwhile.
    answerFirst();
    Do("server refuse /providers/facebook/accounts");
    Do("press Button");
    Until([&] { return isSaid("fail_recover_account"); }, "the refusal");
    EXPECT_FALSE(IsSignedIn());
    Do("step 1");
    Do("press CloseButton");
    Do("step 1");
    answerFirst();
    Do("server drop /providers/facebook/accounts");
    Do("press Button");
    // No frame is run by the test between the press and the kill, so the game ends with the
    // recovery still open. The next run has to come up signed out.
    Kill();
    Begin();
    Until([] { return !IsSignedIn(); }, "another try");
    TryUntil(
        {"press CloseButton", "press GuestButton"}, [] { return Scene() == "BusinessScene"; }, "home");
    OpenSettings();
    // The account is linked elsewhere: twice the player says that they want it.
    const auto isBack = [&] {
        // This runs in each frame and not in every eighth, and often there is nothing to press. Do
        // would fail the test on an error, hence the try in front. The name has to be back along
        // with the id.
        for (const char* yes : {"try press SignInButton", "try press Button"}) Do(yes);
        return Account() == account && Profile::Instance().name.Get() == "Mia";
    };
    Until(isBack, "the park of before");
    EXPECT_EQ(Profile::Instance().PictureName(), face);
}

TEST_F(SettingsTest, WhoFindsTheirParkAtTheTitleIsntShownTheNewOneFirst) {
    OpenSettings();
    const std::string account = Account();
    Do("press SignInButton");
    Until([] { return IsSignedIn() && !Engine::World::Current().Find("/LoadingWheel"); }, "the link");

    // On another device there is a park as well, and so somebody to ask.
    BeginElsewhere();
    ASSERT_NE(Account(), account);
    // The flag is set on the second device, and Begin starts that same device again, now with the
    // choice at its title.
    Do("set newUserFtueComplete 1");
    Begin();
    const auto isSaid = [this](const char* key) {
        return Do("texts").dump().find(Vuderaz::Localization::Localizer::Localize(key)) != std::string::npos;
    };
    // Nobody presses anything else while it is asked who they are.
    const auto canChoose = [this] { return Do("buttons").dump().find("GuestButton") != std::string::npos; };
    Until(canChoose, "the offer");
    Do("press SignInButton");
    // No frame has run since the press, so the other button has to go at once, not when the
    // sign-in is done.
    EXPECT_FALSE(canChoose());
    TryUntil(
        {"press Button"}, [&] { return isSaid("recovering_your_old_progress"); }, "both questions");
    Do("step 1");
    // The answer takes longer than the question needs to go.
    Do("server fail /providers/facebook/accounts");
    Do("press Button");
    Until([] { return Scene() != "Title"; }, "home");
    // Nothing is waited for between leaving the title and this check. If the new park were shown
    // first, the id would still be the new one here.
    EXPECT_EQ(Account(), account);
    EXPECT_EQ(ServerWrapper::Instance().Status(), ServerStatus::Connected);
}

}  // namespace
}  // namespace Game
