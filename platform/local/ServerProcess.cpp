#include "platform/local/ServerProcess.h"

#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <utility>
#include <vector>

#include "engine/async/Waits.h"
#include "platform/core/JsonText.h"

namespace Vuderaz::Platform {

ServerProcess::~ServerProcess() {
    gone.Cancel();
    End();
}

void ServerProcess::End() {
    heard.clear();
    if (line >= 0) ::close(std::exchange(line, -1));
    if (!AreRunning()) return;
    // What it has answered lies on the disk, so that nothing is lost.
    ::kill(process, SIGKILL);
    ::waitpid(std::exchange(process, -1), nullptr, 0);
}

bool ServerProcess::AreRunning() {
    if (process > 0 && ::waitpid(process, nullptr, WNOHANG) != 0) process = -1;
    return process > 0;
}

void ServerProcess::Start() {
    End();
    hasSaidWhere = false;
    std::array<int, 2> ends{};
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends.data()) != 0) return;
    line = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    // Whatever the game has open is its own.
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    std::vector<std::string> words{program, "--with-game", "--store", folder};
    if (isForDevelopers) words.emplace_back("--developers");
    for (const std::filesystem::path& each : content) words.insert(words.end(), {"--content", each});
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    if (::posix_spawn(&process, program.c_str(), &files, nullptr, arguments.data(), environ) != 0)
        process = -1;
    posix_spawn_file_actions_destroy(&files);
    ::close(ends[1]);
}

bool ServerProcess::Listen() {
    std::array<char, 512> bytes;
    ssize_t size = 0;
    while ((size = ::recv(line, bytes.data(), bytes.size(), MSG_DONTWAIT)) > 0) {
        heard.append(bytes.data(), static_cast<std::size_t>(size));
    }
    const bool mayComeLater = size < 0 && (errno == EAGAIN || errno == EINTR);
    return heard.ends_with('\n') || !mayComeLater;
}

Engine::Result<std::string> ServerProcess::Order(const std::string& order) {
    if (!AreRunning()) return Engine::MakeError("There are no servers");
    if (!hasSaidWhere) return Engine::MakeError("The servers are still starting");
    heard.clear();
    const std::string words = order + '\n';
    if (::send(line, words.data(), words.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(words.size()))
        return Engine::MakeError("The servers don't listen");
    constexpr int patience = 5'000;
    pollfd answer{line, POLLIN, 0};
    while (!Listen()) {
        if (::poll(&answer, 1, patience) <= 0) return Engine::MakeError("The servers say nothing");
    }
    // Some orders leave nobody who could answer.
    return std::exchange(heard, {});
}

Engine::Task<Engine::Result<LocalServers>> ServerProcess::Launch() {
    // One that was silent may have found its first word meanwhile.
    if (!AreRunning() || (isAwaited && !Listen())) Start();
    isAwaited = true;
    // The player waits for it. A busy machine may need longer than that.
    const auto end = std::chrono::steady_clock::now() + patience;
    auto listening = Engine::Until([this, end] { return Listen() || std::chrono::steady_clock::now() > end; },
                                   Engine::WaitPhase::Routines, gone.Token());
    co_await listening;
    if (heard.empty()) {
        // One that has hung up just takes a moment to go.
        if (Listen()) {
            End();
        } else {
            patience *= 2;
        }
        co_return Engine::MakeError(program.string() + " doesn't answer");
    }
    hasSaidWhere = true;
    Engine::Result<LocalServers> servers = FromJson<LocalServers>(std::exchange(heard, {}));
    // They say where it lies, but JSON doesn't take the name of every folder.
    if (servers) servers->authority = folder / std::filesystem::path(servers->authority).filename();
    co_return servers;
}

}  // namespace Vuderaz::Platform
