#include "game/startup/AccountDialogs.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/VuderazPlatform.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

class SettingsTest : public ServedPlay {
protected:
    SettingsTest() { Begin(); }

    static std::string Account() {
        return GamePlatform::Current().Services().Get<Vuderaz::Platform::PlatformPlayer>().AccountId();
    }
    void OpenSettings() {
        const auto isAtHome = [] { return Engine::World::Current().ActiveSceneName() == "BusinessScene"; };
        Until(isAtHome, "home");
        for (const char* done : {"newUserFtueComplete", "enterNameFtueComplete", "ticketsReadyFtueComplete"})
            Do(std::string("set ") + done + " 1");
        Do("set matchLevel 6");
        Do("scene BusinessScene");
        Do("step 1.5");
        Do("press SettingsButton");
        Do("step 0.5");
    }
};

TEST_F(SettingsTest, AnAccountIsLinkedAndDeletedByItsButtons) {
    OpenSettings();
    const std::string first = Account();
    Do("press SignInButton");
    const auto isLinked = [] { return IsSignedIn() && !Engine::World::Current().Find("/LoadingWheel"); };
    Until(isLinked, "the account to be linked");

    // Who thinks better of it keeps everything.
    Do("press DeleteButton");
    Do("step 0.5");
    Do("press Button");
    Do("step 0.5");
    EXPECT_EQ(Account(), first);

    Do("press DeleteButton");
    Do("step 0.5");
    Do("press ButtonRed");
    Until([&] { return Account() != first && Engine::World::Current().ActiveSceneName() == "BusinessScene"; },
          "a new player at home");
    // The one who is gone stands in nobody's way.
    SignIn();
    Until(isLinked, "the new account to be linked");
}

TEST_F(SettingsTest, HomeIsCoveredUntilTheServerIsBack) {
    Do("scene BusinessScene");
    Do("step 1");
    Do("server stop");
    const auto isCovered = [] { return Engine::World::Current().Find("/LoadingView") != nullptr; };
    Until(isCovered, "the cover");
    Until([&] { return !isCovered() && ServerWrapper::Instance().Status() == ServerStatus::Connected; },
          "home to come back");
}

}  // namespace
}  // namespace Game
