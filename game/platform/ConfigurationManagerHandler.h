#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "engine/core/DateTime.h"
#include "engine/scene/Singleton.h"
#include "metrics/VellocConfig.h"

namespace Vuderaz::Platform {
class ServiceCommands;
class VuderazPlatform;
}  // namespace Vuderaz::Platform
namespace Vuderaz::Platform::Configuration {
class ConfigurationManager;
}

namespace Game {

// Takes the game's records from the platform's configuration service. This game gets them from its own server
// instead.
class ConfigurationManagerHandler : public Engine::Singleton<ConfigurationManagerHandler> {
public:
    // Which offers there are, by their ids.
    struct OffersConfig {
        struct Popcorn {
            std::vector<std::string> offers;

            static auto Fields() { return Engine::Members<&Popcorn::offers>(); }
            // It begins when the player sees one of them. Less than nothing once it is over.
            Engine::TimeSpan GetTimeLeft() const;
        };
        struct StarterPack {
            std::vector<std::string> offersHigh;

            static auto Fields() { return Engine::Members<&StarterPack::offersHigh>(); }
        };

        std::vector<Popcorn> popcornOffers;
        StarterPack starterPack;

        static auto Fields() {
            return Engine::Members<&OffersConfig::popcornOffers, &OffersConfig::starterPack>();
        }
    };

    // Asks for all at once, and calls back whenever one has come. Ends with the last.
    Engine::Task<> Initialize(Vuderaz::Platform::Configuration::ConfigurationManager* configuration,
                              std::function<void()> loaded = {});

    // Lets developers try it.
    static void AddTo(Vuderaz::Platform::ServiceCommands& commands,
                      Vuderaz::Platform::VuderazPlatform& platform);

    std::optional<Vuderaz::Graphics::VellocConfig> vellocConfig;
    std::optional<OffersConfig> offersConfig;
};

}  // namespace Game
