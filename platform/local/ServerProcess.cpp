#include "platform/local/ServerProcess.h"

#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <csignal>
#include <utility>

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
    std::array<int, 2> ends{};
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends.data()) != 0) return;
    line = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    std::array<std::string, 4> words{program, "--with-game", "--store", folder};
    std::array<char*, 5> arguments{words[0].data(), words[1].data(), words[2].data(), words[3].data()};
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

Engine::Task<Engine::Result<LocalServers>> ServerProcess::Launch() {
    Start();
    Engine::Wait listening =
        Engine::Until([this] { return Listen(); }, Engine::WaitPhase::Routines, gone.Token());
    co_await listening;
    if (heard.empty()) co_return Engine::MakeError(program.string() + " doesn't run");
    co_return FromJson<LocalServers>(heard);
}

}  // namespace Vuderaz::Platform
