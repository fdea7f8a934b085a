/*
 * Feeds lines to the commands and runs the game's frames itself until each answer is there, since
 * commands only wait for frames and never run them.
 */
#include "engine/drive/Drive.h"

#include <chrono>
#include <istream>
#include <ostream>
#include <thread>

#include "engine/frame/Runtime.h"

namespace Engine {

std::string Drive::Run(std::string_view line) {
    const Task<Json> running = commands.Run(std::string(line));
    while (!running.IsDone()) {
        // These 10 ms match the 100 frames a second by which WaitForOthers counts its time.
        if (commands.AreOthersAwaited()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        game.RunFrame();
    }
    const bool isForPeople = line.starts_with("help");
    return WriteJson(running.Get(), isForPeople ? 2 : -1);
}

void Drive::RunAll(std::istream& in, std::ostream& out) {
    std::string line;
    while (!game.app.IsQuitting() && std::getline(in, line)) {
        // What a script expects as answers is passed over too.
        if (line.find_first_not_of(" \t\r") == line.npos || line.front() == '#' || line.front() == '{')
            continue;
        if (line.starts_with("> ")) line.erase(0, 2);
        // The flush lets a tool at the other end read this answer before it sends its next line.
        out << Run(line) << std::endl;
    }
}

}  // namespace Engine
