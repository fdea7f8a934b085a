/*
 * Loads the domains for deep links from their content file and checks that there is one to work
 * with.
 */
#include "platform/links/DeepLinkConfig.h"

#include "engine/core/Journal.h"
#include "engine/storage/FileUtils.h"

namespace Vuderaz::Platform {

DeepLinkConfig DeepLinkConfig::Load() {
    DeepLinkConfig config =
        Engine::FileUtils::LoadJsonFile<DeepLinkConfig>("DeepLinkConfig").value_or(DeepLinkConfig());
    // Blank entries go here, so that `IsConfigValid` has to look at nothing but the number of
    // domains.
    std::erase(config.domains, "");
    return config;
}

bool DeepLinkConfig::IsConfigValid() const {
    if (!domains.empty()) return true;
    Engine::LogError(
        "[DeepLink] Deeplink Universal Domain is empty, please provide it in the DeepLinkConfig asset.");
    return false;
}

}  // namespace Vuderaz::Platform
