#pragma once

#include <sys/types.h>

#include <chrono>
#include <filesystem>
#include <string>
#include <vector>

#include "platform/local/ServerLauncher.h"

namespace Vuderaz::Platform {

// Runs a program that plays the servers. It ends with the game, even when that is killed. Games that name the
// same folder share their servers: players meet there, and what is remembered outlives a reinstallation.
class ServerProcess : public ServerLauncher {
public:
    // The folder is where the program remembers its players. Developers may give orders. The game's files lie
    // in `content`, where earlier folders win. It starts at once, as whoever launches it has much else to do
    // first.
    ServerProcess(std::filesystem::path program, std::filesystem::path folder, bool isForDevelopers = false,
                  std::vector<std::filesystem::path> content = {})
        : program(std::move(program)),
          folder(std::move(folder)),
          content(std::move(content)),
          isForDevelopers(isForDevelopers) {
        Start();
    }
    ~ServerProcess() override;

    Engine::Task<Engine::Result<LocalServers>> Launch() override;
    bool AreRunning() override;
    Engine::Result<std::string> Order(const std::string& order) override;

private:
    void Start();
    void End();
    // Whether the program has said all that it will.
    bool Listen();

    std::filesystem::path program, folder;
    std::vector<std::filesystem::path> content;
    bool isForDevelopers;
    pid_t process = -1;
    // The other end of the program's input and output, which it sees closed when the game has gone.
    int line = -1;
    std::string heard;
    bool isAwaited = false;  // since it was started
    // Its first word, which whoever starts it waits for.
    bool hasSaidWhere = false;
    std::chrono::seconds patience{8};
    Engine::CancellationSource gone;
};

}  // namespace Vuderaz::Platform
