#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/park/Park.h"
#include "game/startup/Startup.h"

namespace Game {
namespace {

// Somebody who has never seen the game, and presses what there is to press. Levels they play as well as the
// automatic player does, and lessons they follow.
class NewPlayer {
public:
    explicit NewPlayer(Engine::Drive& drive) : drive(drive) {}

    void LookAndAct() {
        const std::vector<std::string> buttons = Do("buttons")["buttons"];
        const Engine::Json state = Do("state");
        const std::string scene = state["scene"];
        // Home's areas lead into the build menu as well, which is looked into once after each level.
        const auto isWanted = [&](const std::string& button) {
            if (button == "TapArea" && scene != "AttackScene") return false;
            if (button == "Build" && std::exchange(hasSeenMenu, true)) return false;
            return std::ranges::count(buttons, button) > 0;
        };
        const std::string wishes[] = {"BuildButton", "Chest",      "CollectButton", "ContinueButton",
                                      "Name",        "Card",       "TapArea",       "Build",
                                      "PlayButton",  "LevelButton"};
        if (buttons.size() == 1 && buttons[0] != "SettingsButton") {
            Press(buttons[0]);
            if (scene == "GameScene") {
                // A booster, which is tried in the middle of the board.
                Do("step 0.5");
                Do("tap 4 4");
            }
        } else if (scene == "GameScene" && state["dialogs"].empty()) {
            PlayOnBoard();
        } else if (const auto* wish = std::ranges::find_if(wishes, isWanted); wish != std::end(wishes)) {
            Press(*wish);
        } else if (!Do("press CloseButton").contains("ok")) {
            Do("touch 540 960");
        }
        Do("step 1.5");
    }

    // What stops somebody is told with all they see.
    std::string Sight() { return drive.Run("state") + drive.Run("buttons") + drive.Run("texts"); }

private:
    Engine::Json Do(const std::string& command) { return Engine::ParseJson(drive.Run(command)); }
    void Press(const std::string& button) {
        Do("press " + button);
        if (button != "Name") return;
        Do("type Mia");
        Do("press SaveButton");
    }

    void PlayOnBoard() {
        if (Do("autoplay 50").contains("won")) {
            hasSeenMenu = false;
        } else {
            FollowLesson();
        }
    }
    // It takes nothing but the move that it shows.
    void FollowLesson() {
        constexpr int mostCells = 11;
        for (int y = 0; y < mostCells; ++y) {
            for (int x = 0; x < mostCells; ++x) {
                const std::string cell = Engine::Format(" {0} {1}", x, y);
                for (const std::string& move :
                     {"tap" + cell, "swap" + cell + Engine::Format(" {0} {1}", x + 1, y),
                      "swap" + cell + Engine::Format(" {0} {1}", x, y + 1)})
                    if (Do(move).contains("ok")) return;
            }
        }
    }

    Engine::Drive& drive;
    bool hasSeenMenu = false;
};

TEST(NewPlayerTest, WhatIsInSightLeadsThroughTheFirstParkIntoTheSecond) {
    Engine::Journal::Instance().Reset();
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime(
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
    runtime.randoms.Seed(1);
    Prepare(runtime);
    Engine::Commands commands;
    AddCommands(commands);
    Engine::Drive drive(runtime, commands);
    runtime.EnterScene("Title");

    NewPlayer player(drive);
    const auto hasBegunTheSecond = [] {
        return Park::Instance().Place() == Rules::ParkPlace{1, 0} && Park::Instance().Stages() > 0;
    };
    constexpr int patience = 900;
    for (int glances = 0; !hasBegunTheSecond(); ++glances) {
        ASSERT_LT(glances, patience) << player.Sight();
        player.LookAndAct();
    }
}

}  // namespace
}  // namespace Game
