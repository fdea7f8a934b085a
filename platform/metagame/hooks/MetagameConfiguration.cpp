/*
 * Asks the game server for configurations by name and keeps the answers as JSON files, so that a
 * later request needs to send only a hash for what is already here. GetConfigs passes the
 * registered names on to GetScopes, which checks the names, asks, writes what has changed, and
 * then builds its response from the files and not from the answer. Last of all the hooks are
 * called with what the files hold for the registered names. Reading and writing both find their
 * file through PathOf.
 */
#include "platform/metagame/hooks/MetagameConfiguration.h"

#include "engine/core/Crypto.h"
#include "engine/storage/Files.h"
#include "platform/metagame/MetagameConnection.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/v1/get_configs_args.pb.h"
#include "protocol/v1/get_configs_response.pb.h"

namespace Vuderaz::Platform {

using namespace Configuration;
using Rivoze::Server::Routes::ConfigurationRoutes;

MetagameConfiguration::MetagameConfiguration(MetagameConnection& connection,
                                             std::shared_ptr<const PlatformIdentity> player,
                                             std::filesystem::path folder,
                                             std::shared_ptr<const HookPool> hooks, PlatformLogger logger)
    : connection(connection),
      player(std::move(player)),
      place{std::move(folder), std::move(hooks), std::move(logger), {}} {}

// An empty name is refused before the ending is added, as it would otherwise become a file called
// ".json". "league/LeagueInfo" gives league/LeagueInfo.json below the folder.
std::optional<std::filesystem::path> MetagameConfiguration::Place::PathOf(const std::string& name) const {
    const auto file = name.empty() ? std::nullopt : Engine::PathWithin(name + ".json");
    return file ? std::optional(folder / *file) : std::nullopt;
}

std::optional<std::string> MetagameConfiguration::Place::Read(const std::string& name) const {
    const auto path = PathOf(name);
    return path ? Engine::ReadWholeFile(*path) : std::nullopt;
}

// The name must have passed PathOf before, or value() throws. A failed write is only logged, and
// whoever reads next gets what the file holds then.
void MetagameConfiguration::Place::Write(const std::string& name, const std::string& text) const {
    const Result<> written = Engine::WriteWholeFile(PathOf(name).value(), text);
    if (!written) logger.LogError(written.error(), "The configuration {0} couldn't be kept", name);
}

void MetagameConfiguration::Place::CallHooks() const {
    HookPool::Given values;
    // Goes through all that are registered, not only those just asked for. One without a file is
    // left out, while one whose text can't be parsed is handed over as an empty std::any.
    for (const auto& [name, parse] : registered) {
        if (const std::optional<std::string> text = Read(name)) values.push_back(parse(*text));
    }
    hooks->CallHooks(values);
}

Engine::Task<GetScopesResponse> MetagameConfiguration::GetConfigs() const {
    std::vector<std::string> names;
    for (const auto& [name, parse] : place.registered) names.push_back(name);
    return GetScopes(std::move(names), {});
}

Engine::Task<GetScopesResponse> MetagameConfiguration::GetScopes(std::vector<std::string> scopes,
                                                                 GetScopesArguments) const {
    GetScopesResponse response;
    const auto fail = [&](const std::string& scope, const std::string& message, const char* type) {
        response.errors.push_back({message, type, scope, "Metagame"});
    };
    protos::v1::GetConfigsArgs request;
    request.set_id(player->accountId);
    request.set_security_token(player->securityToken);
    // Copied before the wait, so that nothing after it needs this object. Names registered during
    // the wait don't count for this request.
    const Place known = place;
    for (const std::string& name : scopes) {
        if (!known.PathOf(name)) {
            fail(name, "No configuration can have this name", "InvalidScopeArgument");
            continue;
        }
        // Only names that passed the check get here, and the last loop goes through these entries,
        // so a refused name gets one error and no second one.
        auto& wanted = *request.add_configs();
        wanted.set_name(name);
        if (const std::optional<std::string> text = known.Read(name); text && !text->empty())
            wanted.set_hash(Engine::ToHex(Engine::Sha1(*text)));
    }
    const Result<protos::v1::GetConfigsResponse> answer =
        co_await connection.Request(ConfigurationRoutes::GetChanged, request);
    // Without an answer the kept files are not offered instead, and the hooks aren't called.
    if (!answer) {
        fail("UnspecifiedScope", Engine::Describe(answer.error()), "RemoteRequestFailed");
        co_return response;
    }
    // Names from the server go through the same check, since they become paths as well and Write
    // relies on it.
    for (const protos::v1::Config& config : answer->updated_configs()) {
        if (!known.PathOf(config.name())) {
            fail(config.name(), "No configuration can have this name", "InvalidScopeArgument");
            continue;
        }
        // The server has nothing of this name, and nobody here needs it.
        if (config.data().empty() && !known.registered.Contains(config.name())) continue;
        known.logger.LogDebug("Received new version for config: {0}, hash: {1}", config.name(),
                              config.hash());
        // Empty data for a registered name does get here and replaces the old text. The next
        // request then sends no hash for it.
        known.Write(config.name(), config.data());
    }
    // Goes by what was asked, not by what was updated: a configuration that hasn't changed is
    // missing in the answer and comes from its file.
    for (const protos::v1::ConfigSpec& wanted : request.configs()) {
        const std::string& name = wanted.name();
        const std::optional<std::string> text = known.Read(name);
        // A missing file and text that isn't JSON both end as "FileNotFound", and only the message
        // tells them apart.
        const Result<Engine::Json> json =
            text ? FromJson<Engine::Json>(*text) : Engine::MakeError("The game server has none of this name");
        if (json) {
            response.scopes.push_back(
                {name, std::make_shared<const Engine::Json>(*json), ConfigSource::Metagame, SecondsNow()});
        } else {
            fail(name, Engine::Describe(json.error()), "FileNotFound");
        }
    }
    known.CallHooks();
    co_return response;
}

}  // namespace Vuderaz::Platform
