/*
 * Downloads configurations from the service and writes them as files that the game can ship with.
 * CopyConfigurations asks once for each selected environment, drops the scopes that Wants refuses
 * or whose names can't be file names, and saves the rest below Folder. The settings come from
 * Load, and the running game reads the same ones to find the copies again, under its environment's
 * name in small letters. A change to the layout therefore has to be made on both sides.
 */
#include "platform/configuration/ConfigurationCopies.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Text.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"
#include "platform/configuration/ConfigurationSource.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform::Configuration {
namespace {

struct AllConfigurations {
    Engine::OrderedMap<std::string, Engine::Json> configurations;

    static auto Fields() { return Engine::Members<&AllConfigurations::configurations>(); }
};

}  // namespace

ScopesFilter ToScopeFilter(std::string_view name) {
    const std::string wanted = Engine::ToLower(name);
    if (wanted == "allowlist") return ScopesFilter::Allowlist;
    return wanted == "denylist" ? ScopesFilter::Denylist : ScopesFilter::All;
}

ConfigurationManagerSettings ConfigurationManagerSettings::Load() {
    const auto text = Engine::Content::Current().Text("configuration/ConfigurationManagerSettings");
    // Without settings among the content the record's defaults hold: three environments and no
    // filter.
    return text ? Engine::ReadAs<ConfigurationManagerSettings>(Engine::ParseJson(*text))
                : ConfigurationManagerSettings();
}

std::string ConfigurationManagerSettings::Folder() const {
    constexpr std::string_view resources = "Resources";
    const std::size_t place = configsFolderPath.find(resources);
    if (place == configsFolderPath.npos)
        throw std::invalid_argument("'ConfigsFolderPath' must be under a 'Resources' folder.");
    // In the default path "Resources" begins at 19, so 19 + 9 + 1 = 29 characters go and
    // "Configuration/FallbackConfigs" is left. For a path that ends in "Resources" the sum is one
    // past the end, where substr would throw, so min holds it at the end.
    return configsFolderPath.substr(std::min(place + resources.size() + 1, configsFolderPath.size()));
}

bool ConfigurationManagerSettings::Wants(const std::string& scope) const {
    const auto has = [&](const std::vector<std::string>& list) {
        return std::ranges::find(list, scope) != list.end();
    };
    // Scope names are compared letter for letter. An empty allowlist lets nothing pass, an empty
    // denylist everything.
    switch (ToScopeFilter(selectedScopesFilter)) {
        case ScopesFilter::Allowlist: return has(allowListScopes);
        case ScopesFilter::Denylist: return !has(denyListScopes);
        case ScopesFilter::All: break;
    }
    return true;
}

Engine::Task<Result<std::vector<std::string>>> CopyConfigurations(IPlatformNetworking& networking,
                                                                  ConfigurationManagerSettings settings,
                                                                  std::filesystem::path content) {
    const ServiceClient service(networking, PlatformServiceHosts::ConfigurationHost);
    std::vector<std::string> written;
    for (const std::string& environment : settings.selectedEnvironments) {
        // Without names it tells all that it has.
        const Result<AllConfigurations> answer = co_await service.Ask<AllConfigurations>(
            {.route = "GET /v1/configurations", .query = {{"environment", environment}}});
        if (!answer) co_return answer.error();
        for (const auto& [scope, document] : answer->configurations) {
            // Both names become parts of a path, so one that is empty, ".." or has a slash in it
            // is passed over without an error.
            if (!settings.Wants(scope) || !IsScopeName(scope) || !IsScopeName(environment)) continue;
            const std::string file = settings.Folder() + '/' + environment + '/' + scope + ".json";
            std::filesystem::create_directories((content / file).parent_path());
            const Engine::Result<> saved = Engine::WriteForEverybody(content / file, document.dump(4) + '\n');
            // The first failure ends the copying. Files written before it stay on the disk, though
            // the caller isn't told their names.
            if (!saved) co_return saved.error();
            written.push_back(file);
        }
    }
    co_return written;
}

}  // namespace Vuderaz::Platform::Configuration
