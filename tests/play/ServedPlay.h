#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>

#include "engine/core/Journal.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/server/ServerWrapper.h"
#include "game/startup/GamePlatform.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"
#include "platform/local/ServerProcess.h"

namespace Game {

// A player's whole game, run after run, with servers in a process of their own. It is played by the commands
// of the drive tool.
class ServedPlay : public testing::Test {
protected:
    ServedPlay() {
        std::filesystem::remove_all(folder);
        Engine::Journal::Instance().SetEcho(false);
    }
    ~ServedPlay() override {
        run.reset();
        std::filesystem::remove_all(folder);
    }

    // The next run. Somebody may change first what the device remembers.
    void Begin(const std::function<void(Engine::PreferenceStore&)>& change = {}) {
        run.reset();
        run.emplace(folder, change);
        Until([] { return ServerWrapper::Instance().Status() == ServerStatus::Connected; }, "the server");
    }
    // The game and its servers are gone from one moment to the next: nothing that they still do holds.
    void Kill() {
        const auto player = folder / "player", remains = folder / "remains";
        std::filesystem::copy(player, remains, std::filesystem::copy_options::recursive);
        run.reset();
        std::filesystem::remove_all(player);
        std::filesystem::rename(remains, player);
    }

    Engine::Json Do(const std::string& command) {
        Engine::Json answer = Engine::ParseJson(run->drive.Run(command));
        EXPECT_FALSE(answer.contains("error")) << command << '\n' << answer;
        return answer;
    }
    // Servers take their time, however fast the game runs.
    void Until(const std::function<bool()>& isSo, const std::string& what) {
        const auto begun = std::chrono::steady_clock::now();
        while (!isSo()) {
            run->runtime.RunFrame();
            // The dialog that asks whether to try again.
            if (ServerWrapper::Instance().Status() == ServerStatus::ErrConnectionLost)
                run->drive.Run("press Button");
            if (std::chrono::steady_clock::now() - begun > std::chrono::minutes(1))
                throw std::runtime_error("In vain waited for " + what + ": " + run->drive.Run("state") +
                                         run->drive.Run("buttons"));
        }
    }
    // The same, while the player does whatever of these can be done.
    void TryUntil(std::initializer_list<const char*> commands, const std::function<bool()>& isSo,
                  const std::string& what) {
        const auto tryAll = [&] {
            for (const char* command : commands) {
                if (isSo()) return true;
                run->drive.Run(command);
            }
            return isSo();
        };
        Until(tryAll, what);
    }

    static PlayerData& Player() { return GlobalManager::Instance().playerData; }

private:
    struct Run {
        Run(const std::filesystem::path& folder, const std::function<void(Engine::PreferenceStore&)>& change)
            : runtime({Engine::Clock::Source::Hand,
                       {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT},
                       folder / "player"}) {
            runtime.randoms.Seed(1);
            if (change) change(runtime.preferences);
            Prepare(runtime);
            platform = std::make_unique<GamePlatform>(std::make_unique<Vuderaz::Platform::ServerProcess>(
                LOOPRIDE_BACKEND, folder / "servers", true));
            AddCommands(drive);
            platform->AddTo(drive);
            runtime.EnterScene("Title");
        }

        Engine::Runtime runtime;
        Engine::Drive drive{runtime};
        std::unique_ptr<GamePlatform> platform;
    };

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("loopride-play-" + std::to_string(::getpid()));
    std::optional<Run> run;
};

}  // namespace Game
