/*
 * Runs a game against backend servers that it launches itself, frame by frame, until what a test
 * waits for has come. The constructor builds the platform, launches the servers and points the
 * game at them, so SignIn can follow at once. Everything that takes time goes through RunUntil,
 * which Await uses to turn a task into its result.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/accounts/providers/LoginController.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/local/ServerProcess.h"
#include "tests/support/TestFolder.h"

namespace Vuderaz::Platform {

// One run of the game with its own servers, as on a player's machine.
class Play {
public:
    using Wishes = std::function<void(VuderazPlatformBuilder&)>;

    // With folder F and player ann, the game keeps its data in F/ann and the servers keep theirs
    // in F/backend. A later Play in the same folder thus meets what the servers kept, and one with
    // the same name the same device.
    Play(const std::filesystem::path& folder, const std::string& player = "ann", const Wishes& wishes = {})
        : runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}, folder / player}),
          servers(LOOPRIDE_BACKEND, folder / "backend") {
        Engine::Journal::Instance().SetEcho(false);
        VuderazPlatformBuilder builder({.projectId = "loopride", .shouldSkipAuthentication = true});
        if (wishes) wishes(builder);
        platform = builder.Build();
        local = *Await(servers.Launch());
        UseServers(local);
        platform->Get<Account::LoginController>().proofHere = local.proof;
    }

    void RunUntil(const std::function<bool()>& condition) {
        const auto begun = std::chrono::steady_clock::now();
        while (!condition()) {
            runtime.RunFrame();
            // An exception also ends the caller, so Await doesn't read a task that isn't done.
            if (std::chrono::steady_clock::now() - begun > std::chrono::seconds(30))
                throw std::runtime_error("it never came");
        }
    }
    template <class T>
    T Await(Engine::Task<T> task) {
        RunUntil([&] { return task.IsDone(); });
        return task.Get();
    }

    // What went wrong.
    std::string SignIn() {
        // The callback's copy settles the same task. Success gives an empty string.
        const Engine::Completion<std::string> told;
        platform->Get<Account::PlatformAccountManager>().CreateOrAuthenticate(
            [told](const auto& result) { told.TrySet(result.error ? result.error->message : ""); });
        return Await(told.Task());
    }
    std::string PlayerId() const { return platform->Get<PlatformPlayer>().AccountId(); }

    Engine::Runtime runtime;
    ServerProcess servers;
    LocalServers local;
    // Declared last, so it is destroyed while the runtime and the servers still exist.
    std::unique_ptr<VuderazPlatform> platform;
};

}  // namespace Vuderaz::Platform
