#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"

namespace Game {

// A game that nobody has played yet, at its title. It takes the drive tool's commands.
class NewGame {
public:
    explicit NewGame(std::uint64_t seed);
    Engine::Json operator()(const std::string& command) { return Engine::ParseJson(drive.Run(command)); }

private:
    Engine::Runtime runtime;
    Engine::Commands commands;
    Engine::Drive drive{runtime, commands};
};

// Somebody who has never seen the game, and presses what there is to press. Lessons they follow, levels they
// play as well as the automatic player does, and what is won is built. All of it costs and brings what it
// says.
class NewPlayer {
public:
    // Whoever carries out commands.
    using Game = std::function<Engine::Json(const std::string& command)>;
    explicit NewPlayer(Game game) : Do(std::move(game)) {}

    // Does the one thing that comes to mind.
    void LookAndAct();

    // How often the level at hand was played until now.
    int Tries() const { return tries; }
    // What stops somebody is told with all they see.
    std::string Sight() const { return Do("state").dump() + Do("buttons").dump() + Do("texts").dump(); }

private:
    void Press(const std::string& button);
    void PlayOnBoard();
    void FollowLesson();
    // Goes home, and comes back when free ones are ready.
    void GetTickets(const std::vector<std::string>& buttons);

    Game Do;
    bool hasSeenMenu = false, isOutOfTickets = false;
    int tries = 0;
};

}  // namespace Game
