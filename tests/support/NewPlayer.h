#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"

namespace Game {

// Somebody who has never seen the game, and presses what there is to press. Lessons they follow, levels they
// play as well as the automatic player does, and what is won is built. All of it costs and brings what it
// says.
class NewPlayer {
public:
    // At the title, with a store of their own.
    explicit NewPlayer(std::uint64_t seed);

    // Does the one thing that comes to mind.
    void LookAndAct();

    // How often the level at hand was played until now.
    int Tries() const { return tries; }
    // What stops somebody is told with all they see.
    std::string Sight() { return drive.Run("state") + drive.Run("buttons") + drive.Run("texts"); }

private:
    Engine::Json Do(const std::string& command) { return Engine::ParseJson(drive.Run(command)); }
    void Press(const std::string& button);
    void PlayOnBoard();
    void FollowLesson();
    // Goes home, and comes back when free ones are ready.
    void GetTickets(const std::vector<std::string>& buttons);

    Engine::Runtime runtime;
    Engine::Commands commands;
    Engine::Drive drive{runtime, commands};
    bool hasSeenMenu = false, isOutOfTickets = false;
    int tries = 0;
};

}  // namespace Game
