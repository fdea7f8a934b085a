#pragma once

#include <iosfwd>
#include <string>
#include <string_view>

#include "engine/drive/Commands.h"

namespace Engine {

class Runtime;

// Plays the game from outside, line by line: each command is answered with one line of JSON. Scripts, tests
// and tools play with it as a person would, only faster.
//
//     > level 7
//     {"ok":true}
//     > swap 3 4 4 4
//     {"ok":true,"valid":true}
class Drive {
public:
    Drive(Runtime& game, Commands& commands) : game(game), commands(commands) {}

    // Runs frames until the command is done.
    std::string Run(std::string_view line);
    // Until the game or the input ends. Empty lines and those that begin with # are passed over. Takes play
    // scripts as they are.
    void RunAll(std::istream& in, std::ostream& out);

private:
    Runtime& game;
    Commands& commands;
};

}  // namespace Engine
