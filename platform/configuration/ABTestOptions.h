#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "platform/configuration/ABTestConfig.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

using Tests = std::vector<ABTestTest>;

// Where the tests come from.
class IConfig {
public:
    virtual ~IConfig() = default;

    virtual ABTestConfig Get() const = 0;
    // With the next request the service hears these, too; that is now when they are an update.
    virtual void AddCustomParameters(const TextMap& parameters, bool update) = 0;

    Engine::Event<> Update;
};

// Remembers which tests the player knows.
class ITestSerializer {
public:
    virtual ~ITestSerializer() = default;

    virtual void Save(const Tests& tests) = 0;
    virtual Tests Load() = 0;
    virtual void Clear() = 0;
};

// What the game does itself instead of the platform; the rest stays as it is.
struct ABTestOptions {
    std::shared_ptr<IConfig> customConfig{};
    std::shared_ptr<ITestSerializer> customTestSerializer{};
    // Where the player's groups are reported.
    std::function<void(const std::string& eventId, const TextMap& parameters)> customLogger{};
    // Tells the service of experiments, at this path, which of them the player takes part in.
    std::function<void(const std::string& path, const std::string& body)> customSegXpTrackingCallback{};
};

}  // namespace Vuderaz::Platform
