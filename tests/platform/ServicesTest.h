/*
 * Gives tests a player with the platform's services switched on, who works them by typed words as
 * from a console. Player passes AskForAll to Play, then registers the service commands, and
 * Service runs one line through the drive. Check compares the answers with patterns, in order, so
 * a line may build on what earlier ones did.
 */
#pragma once

#include <regex>
#include <string>

#include "engine/drive/Drive.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/notifications/NotificationCenterOptions.h"
#include "platform/store/StoreOptions.h"
#include "platform/tools/ServiceCommands.h"
#include "tests/platform/Play.h"

namespace Vuderaz::Platform {

inline void AskForAll(VuderazPlatformBuilder& builder) {
    builder.WithAnalytics({"loopride"})
        .WithSingular()
        .WithNotificationCenter({.pushId = "push", .channelData = {{"general", "General", "All of it"}}})
        .WithAdjust()
        .WithDeepLink()
        .WithStore({});
    AddServicesToTry(builder);
}

// A player who tries out all that the services do, over HTTPS, at servers of their own.
class ServicesTest : public testing::Test {
protected:
    struct Player : Play {
        Player(const std::filesystem::path& folder, const std::string& name) : Play(folder, name, AskForAll) {
            ServiceCommands::AddTo(commands, [this]() -> VuderazPlatform& { return *platform; });
        }
        std::string Service(const std::string& words) { return drive.Run("service " + words); }

        Engine::Commands commands;
        // Refers to the commands, so it is declared after them.
        Engine::Drive drive{runtime, commands};
    };

    // Bare pointers: text built for a try must live until Check returns, as temporaries within the
    // call do.
    struct Try {
        const char *words, *answer;
    };
    static void Check(Player& player, std::initializer_list<Try> tries) {
        // The pattern may match anywhere in the answer, so brackets, braces and dollar signs meant
        // literally are escaped.
        for (const auto& [words, answer] : tries) {
            const std::string told = player.Service(words);
            EXPECT_TRUE(std::regex_search(told, std::regex(answer))) << words << '\n' << told;
        }
    }

    TestFolder folder;
};

}  // namespace Vuderaz::Platform
