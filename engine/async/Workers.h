#pragma once

#include <functional>
#include <optional>
#include <string>

namespace Engine {

// Does jobs side by side, each worker in a process of its own: a game has one of many things, and so can't be
// played twice in the same. For tools without threads.
struct Workers {
    using Job = std::function<std::string(int number)>;

    // Each of `count` workers calls `begin` once, and what that gives for one job after the other. Their
    // answers are handed to `whenDone` here as they come; none for a job at which a worker broke down. What
    // it says of that goes to the terminal. Throws std::runtime_error when no worker can be had.
    static void Run(int jobs, int count, const std::function<Job()>& begin,
                    const std::function<void(int job, const std::optional<std::string>& answer)>& whenDone);

    // As many as this machine has cores.
    static int Usual();
};

}  // namespace Engine
