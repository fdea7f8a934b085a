#include "tests/play/OtherGame.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <csignal>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Game {

void OtherGame::Kill() {
    if (line >= 0) ::close(std::exchange(line, -1));
    if (process <= 0) return;
    ::kill(process, SIGKILL);
    ::waitpid(std::exchange(process, -1), nullptr, 0);
}

void OtherGame::Begin(const std::function<void(Engine::PreferenceStore&)>& change) {
    Kill();
    if (change) {
        Engine::PreferenceStore store(device);
        change(store);
    }
    std::array<int, 2> ends{};
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends.data()) != 0)
        throw std::runtime_error("There is no line to the other game");
    line = ends[0];
    constexpr timeval patience{60, 0};
    ::setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof(patience));
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO})
        posix_spawn_file_actions_adddup2(&files, ends[1], stream);
    std::vector<std::string> words{LOOPRIDE_GAME, "--drive", "--seed",  "1",
                                   "--servers",   servers,   "--store", device};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    if (::posix_spawn(&process, LOOPRIDE_GAME, &files, nullptr, arguments.data(), environ) != 0) process = -1;
    posix_spawn_file_actions_destroy(&files);
    ::close(ends[1]);
}

std::string OtherGame::Ask(const std::string& command) {
    const std::string words = command + '\n';
    std::string answer;
    std::array<char, 4096> bytes;
    bool isOpen =
        ::send(line, words.data(), words.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(words.size());
    while (isOpen && !answer.ends_with('\n')) {
        const ssize_t size = ::recv(line, bytes.data(), bytes.size(), 0);
        isOpen = size > 0;
        if (isOpen) answer.append(bytes.data(), static_cast<std::size_t>(size));
    }
    if (!isOpen) throw std::runtime_error("The other game says nothing to '" + command + "'");
    return answer;
}

Engine::Json OtherGame::Do(const std::string& command) {
    Engine::Json answer = Engine::ParseJson(Ask(command));
    EXPECT_FALSE(answer.contains("error")) << command << '\n' << answer;
    return answer;
}

void OtherGame::TryUntil(std::initializer_list<const char*> commands, const std::function<bool()>& isSo,
                         const std::string& what) {
    const auto begun = std::chrono::steady_clock::now();
    while (!isSo()) {
        for (const char* command : commands) Ask(command);
        Ask("step 0.1");
        if (std::chrono::steady_clock::now() - begun > std::chrono::minutes(1))
            throw std::runtime_error("The other game waited in vain for " + what + ": " + Ask("state") +
                                     Ask("buttons"));
    }
}

}  // namespace Game
