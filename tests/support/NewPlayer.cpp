/*
 * Plays the game by text commands, one decision for each call of LookAndAct. It asks for the
 * buttons and the state, picks one thing to do by a fixed order of branches, and ends with a step
 * command. What it must remember between calls is small: whether tickets ran out, whether the
 * build menu was looked into, and how many tries the level took.
 */
#include "tests/support/NewPlayer.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/cheats/CheatCommands.h"
#include "game/startup/Startup.h"

namespace Game {

NewGame::NewGame(std::uint64_t seed)
    : runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}) {
    // The journal is one instance for the whole process, so a new game resets it before anything
    // else runs.
    Engine::Journal::Instance().Reset();
    Engine::Journal::Instance().SetEcho(false);
    runtime.randoms.Seed(seed);
    Prepare(runtime);
    AddCommands(commands);
    AddCheatCommands(commands);
    runtime.EnterScene("Title");
}

void NewPlayer::LookAndAct() {
    const std::vector<std::string> buttons = Do("buttons")["buttons"];
    const Engine::Json state = Do("state");
    const std::string scene = state["scene"];
    // Home's areas lead into the build menu as well, which is looked into once after each level.
    const auto isWanted = [&](const std::string& button) {
        if (button == "TapArea" && scene != "AttackScene") return false;
        // Asking about Build already marks the menu as seen. The search comes to it only if no
        // earlier wish is there, and PlayOnBoard takes the mark back after a level.
        if (button == "Build" && std::exchange(hasSeenMenu, true)) return false;
        return std::ranges::count(buttons, button) > 0;
    };
    // The order is the preference: with Chest and PlayButton both there, Chest is pressed.
    const std::string wishes[] = {"RepairButton",   "BuildButton", "Chest",      "CollectButton",
                                  "ContinueButton", "UseButton",   "Name",       "Card",
                                  "TapArea",        "Build",       "PlayButton", "LevelButton"};
    // Once set, this outlasts the dialog, until GetTickets has pressed FreeTickets with success.
    isOutOfTickets = isOutOfTickets || std::ranges::count(state["dialogs"], "OutOfTickets") > 0;
    // On the way home a raid may come in between.
    if (isOutOfTickets && (isWanted("CloseButton") || isWanted("FreeTickets"))) {
        GetTickets(buttons);
    } else if (buttons.size() == 1 && buttons[0] != "SettingsButton") {
        Press(buttons[0]);
        if (scene == "GameScene") {
            // A booster, which is tried in the middle of the board.
            Do("step 0.5");
            Do("tap 4 4");
        }
    } else if (scene == "GameScene" && state["dialogs"].empty() && !isWanted("UseButton")) {
        PlayOnBoard();
    } else if (const auto* wish = std::ranges::find_if(wishes, isWanted); wish != std::end(wishes)) {
        Press(*wish);
    } else if (!Do("press CloseButton").contains("ok")) {
        Do("touch 540 960");
    }
    Do("step 1.5");
}

void NewPlayer::Press(const std::string& button) {
    Do("press " + button);
    if (button != "Name") return;
    Do("type Mia");
    Do("press SaveButton");
}

void NewPlayer::GetTickets(const std::vector<std::string>& buttons) {
    // Closing comes first and ends the turn. The flag stays set, so a later look comes back here
    // for the tickets.
    if (std::ranges::count(buttons, "CloseButton") > 0) return void(Do("press CloseButton"));
    // Home stands anew after that.
    Do("free-tickets now");
    Do("step 0.5");
    isOutOfTickets = !Do("press FreeTickets").contains("ok");
}

void NewPlayer::PlayOnBoard() {
    const Engine::Json played = Do("autoplay");
    if (!played.contains("won")) return FollowLesson();
    hasSeenMenu = false;
    // Lost, lost, won gives 1, 2, 0.
    tries = played["won"] ? 0 : tries + 1;
}

// It takes nothing but the move that it shows.
void NewPlayer::FollowLesson() {
    // For each cell it tries a tap, then a swap to the right and one downwards, at most 11 * 11 *
    // 3 = 363 commands. Left and up are left out because the neighbour already names the same
    // pair.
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

}  // namespace Game
