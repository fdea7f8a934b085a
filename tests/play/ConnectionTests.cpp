/*
 * Breaks the line to the server in various ways and checks what the player sees, can press and has
 * to pay. The fixture starts at home, and Await waits for a given connection status.
 * MeetMaintenance and TryAgain belong together: the first brings up the maintenance screen, the
 * second ends the maintenance and presses its button. Tests that need a certain player begin again
 * with preferences of their own.
 */
#include "game/level/GameScene.h"
#include "game/park/Park.h"
#include "game/server/Referee.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

class ConnectionTest : public ServedPlay {
protected:
    ConnectionTest() {
        Begin();
        Until([] { return Engine::World::Current().ActiveSceneName() == "BusinessScene"; }, "home");
        Do("step 1");
    }
    void Await(ServerStatus status) {
        Until([&] { return ServerWrapper::Instance().Status() == status; },
              std::string(Engine::NameOf(status)));
    }
    void MeetMaintenance() {
        Do("server maintenance");
        // Gives the game something to tell the server, so that it runs into the maintenance now
        // and not at some later request.
        Referee::Instance().TellBalances();
        Await(ServerStatus::ErrInMaintenance);
        Do("step 1");
    }
    void TryAgain() {
        Do("server maintenance off");
        Do("press Button");
        Await(ServerStatus::Connected);
    }
};

TEST_F(ConnectionTest, HomeIsCoveredUntilTheServerIsBack) {
    Do("server stop");
    const auto isCovered = [] { return Engine::World::Current().Find("/LoadingView") != nullptr; };
    // The cover has to be seen first. The status may still be Connected from before the stop, and
    // then the wait after this one would be over at once.
    Until(isCovered, "the cover");
    Await(ServerStatus::Connected);
    Until([&] { return !isCovered(); }, "home to come back");
}

TEST_F(ConnectionTest, WhatKeepsTheGameFromItsServerIsTheOnlyThingToPress) {
    const auto buttons = [&] { return Do("buttons")["buttons"].dump(); };
    MeetMaintenance();
    // The whole list is compared, so a button of the scene below that could still be pressed would
    // fail this.
    EXPECT_EQ(buttons(), R"(["Button"])");
    EXPECT_TRUE(Try("visit").contains("error")) << "nobody can be sent, and nobody is made up";
    TryAgain();

    Do("server upgrade");
    Referee::Instance().TellBalances();
    Await(ServerStatus::ErrRequireForceUpdate);
    Do("step 1");
    Do("press Button");
    Do("step 1");
    EXPECT_EQ(buttons(), R"(["Button"])") << "an old game can't go on";
}

TEST_F(ConnectionTest, ALessonIsntReadByPressingWhatLiesOverIt) {
    Begin([](Engine::PreferenceStore& device) {
        PlayLongAgo(device);
        // Set after PlayLongAgo, so that this value is the one that stays.
        device.Set("shieldFtueComplete", 0);
    });
    const auto canBeRead = [&] { return Do("texts").dump().find("Tap to continue") != std::string::npos; };
    GoHome();
    GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"});
    Do("result win 200");
    TryUntil({"press ContinueButton"}, canBeRead, "the lesson on shields");
    MeetMaintenance();
    TryAgain();
    // Still 0 means that the press on the maintenance screen didn't also count as reading the
    // lesson beneath it.
    EXPECT_EQ(Do("get shieldFtueComplete")["value"], 0);

    Do("set matchLevel 41");
    Do("set matchFtueLevelIndex 40");
    Do("scene GameScene");
    Until(canBeRead, "the lesson on an obstacle");
    MeetMaintenance();
    TryAgain();
    Do("step 1");
    // The lesson has to outlast the maintenance. Only the touch that follows moves the index from
    // 40 to 41.
    EXPECT_TRUE(canBeRead());
    Do("touch 50 50");
    Do("step 1");
    EXPECT_EQ(Do("get matchFtueLevelIndex")["value"], 41);
}

TEST_F(ConnectionTest, AStageThatTheServersWontBuildIsPaidBack) {
    Begin(PlayLongAgo);
    GoHome();
    const auto getQuiet = [&] { GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"}); };
    getQuiet();
    const auto build = [&](const std::string& fault) {
        const int coins = Coins();
        Do("server " + fault + " state.upgradeSectionItem");
        // A stage is paid for as soon as it is pressed, so falling coins show that the order was
        // made. What the server says to it is dealt with by the time home is quiet.
        TryUntil(
            {"press Build", "press BuildButton"}, [&] { return Coins() < coins; }, "a stage");
        getQuiet();
    };
    const int coins = Coins(), stages = Park::Instance().Stages();
    // A refusal is final: the coins come back and no stage is added. After a mere failure the
    // order still goes through, so the coins stay spent and there is one stage more.
    build("refuse");
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Park::Instance().Stages(), stages);
    build("fail");
    EXPECT_LT(Coins(), coins);
    EXPECT_EQ(Park::Instance().Stages(), stages + 1) << "an accident is soon over";
}

TEST_F(ConnectionTest, MoreMovesCostWhatWasSaidThoughTheLineBrokeBeforeThisTry) {
    Begin([](Engine::PreferenceStore& device) {
        PlayLongAgo(device);
        device.Set("tickets", 50'000);
    });
    GoHome();
    GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"});
    const auto& scene = EnterLevel();
    const auto isPlaying = [&] { return scene.gameState == Rivoze::Source::Match3::M3GameStates::Playing; };
    const auto buyMoves = [&] {
        Do("lose");
        TryUntil({"press PlayOnButton"}, isPlaying, "more moves");
    };
    buyMoves();
    buyMoves();
    // The finish of the first try is disturbed, and so is the first purchase of the next one. Both
    // have to be made up for before the balances can agree.
    Do("server lose match3.finish");
    Do("lose");
    const auto isAsked = [&] { return Do("buttons").dump().find("Rocket") != std::string::npos; };
    TryUntil({"press CloseButton"}, isAsked, "the question whether to try again");
    TryUntil({"press PlayButton"}, isPlaying, "another try");
    Await(ServerStatus::Connected);
    Do("server fail match3.buyMoreMoves");
    buyMoves();
    // Noted as the game has it. After the restart the same number has to come back, which it
    // wouldn't if the server had charged another price for the moves.
    const int tickets = Player().tickets.Get();
    Until(HasArrived, "the server to know");
    Kill();
    Begin();
    GoHome();
    EXPECT_EQ(Player().tickets.Get(), tickets);
}

}  // namespace
}  // namespace Game
