#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>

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
        const bool isOnBoard = state["scene"] == "GameScene" && state["dialogs"].empty();
        if (isOnBoard && PlayLevel()) {
            hasLookedAtMenu = false;
            return Wait(2);
        }
        const auto sees = [&](const std::string& name) { return std::ranges::count(buttons, name) > 0; };
        // The first of these in sight. The build menu is looked into once after each level.
        for (const char* button : {"BuildButton", "Chest", "CollectButton", "ContinueButton", "Name", "Card",
                                   "TapArea", "Build", "PlayButton", "LevelButton", "FreeTickets"}) {
            if (!sees(button)) continue;
            const bool isMenu = std::string_view(button) == "Build",
                       isArea = std::string_view(button) == "TapArea";
            // At home areas lead into the same menu.
            if (isArea && state["scene"] != "AttackScene") continue;
            if (isMenu && buttons.size() > 1 && std::exchange(hasLookedAtMenu, true)) continue;
            Do("press " + std::string(button));
            if (std::string_view(button) == "Name") Do("type Mia"), Do("press SaveButton");
            return Wait(1.5);
        }
        if (buttons.empty() || !Do("press CloseButton").contains("ok")) Do("touch 540 960");
        Wait(1.5);
    }

    // What stops somebody is told with all they see.
    std::string Sight() { return drive.Run("state") + drive.Run("buttons") + drive.Run("texts"); }

private:
    Engine::Json Do(const std::string& command) { return Engine::ParseJson(drive.Run(command)); }
    void Wait(double seconds) { Do("step " + std::to_string(seconds)); }

    bool PlayLevel() {
        if (Do("autoplay 50").contains("won")) return true;
        // A lesson takes nothing but the move that it shows.
        for (const Engine::Json& swap : Do("swaps")["swaps"]) {
            std::string command = "swap";
            for (const Engine::Json& number : swap) command += " " + number.dump();
            if (Do(command).contains("ok")) break;
        }
        Wait(1.5);
        return false;
    }

    Engine::Drive& drive;
    bool hasLookedAtMenu = false;
};

TEST(NewPlayerTest, WhatIsInSightLeadsThroughTheFirstParkIntoTheSecond) {
    Engine::Journal::Instance().Reset();
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime(
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
    runtime.randoms.Seed(1);
    Prepare(runtime);
    Engine::Drive drive(runtime);
    AddCommands(drive);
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
