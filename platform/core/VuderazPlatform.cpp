#include "platform/core/VuderazPlatform.h"

#include <ranges>

#include "engine/async/MainThread.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Journal.h"
#include "engine/storage/Files.h"
#include "platform/core/FilePersistency.h"

namespace Vuderaz::Platform {

VuderazPlatform::VuderazPlatform(VuderazPlatformOptions wanted)
    : options(std::move(wanted)),
      identity(std::make_shared<PlatformIdentity>()) {
    *identity = {options.projectId, options.environment, options.bundleId, options.gameVersion,
                 options.gameBuildNumber};
    if (options.storagePath.empty()) {
        const std::string folder = std::string(Engine::NameOf(options.environment)) + "-Data";
        options.storagePath = Engine::Files::Current().PathOf(folder);
    }
    sharedInstance = this;
}

VuderazPlatform::~VuderazPlatform() {
    Dispose();
    // This may have been called by one of them, which then still has to return.
    if (Engine::Arrivals::Exists()) Engine::ThisThread().Post([kept = services, who = identity] {});
}

std::string VuderazPlatform::EnabledServices() const {
    std::string text;
    const auto add = [&](PlatformService service) {
        if (!text.empty()) text += ';';
        text += Engine::NameOf(service);
    };
    std::ranges::for_each(coreServices, add);
    std::ranges::for_each(optionalServices, add);
    return text;
}

FilePersistency VuderazPlatform::File(std::string_view name) const {
    return FilePersistency(options.storagePath / name);
}

void VuderazPlatform::Try(std::function<void()>& what, const char* problem) {
    try {
        if (const auto once = std::exchange(what, nullptr)) once();
    } catch (const std::exception& error) {
        Engine::LogError(std::string("[Platform] A service ") + problem + ": " + error.what());
    }
}

void VuderazPlatform::Begin() {
    for (Service& service : *services) Try(service.begin, "began badly");
}

void VuderazPlatform::Dispose() {
    if (sharedInstance == this) sharedInstance = nullptr;
    authenticationResult.Clear();
    for (Service& service : *services | std::views::reverse) Try(service.dispose, "ended badly");
}

}  // namespace Vuderaz::Platform
