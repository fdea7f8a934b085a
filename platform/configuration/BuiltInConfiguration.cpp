/*
 * Reads configuration scopes from files in the game's content folder. Each requested name is
 * looked up in turn, and what can't be found is noted as an error with its scope while the loop
 * goes on, so one answer can hold both scopes and errors.
 */
#include "platform/configuration/BuiltInConfiguration.h"

#include "engine/storage/Content.h"

namespace Vuderaz::Platform::Configuration {

Engine::Task<GetScopesResponse> BuiltInConfiguration::GetScopes(std::vector<std::string> scopes,
                                                                GetScopesArguments) const {
    const std::string prefix = PrefixOf(Source());
    GetScopesResponse response;
    // Gives errors the same prefix and source, so callers can tell which provider they came from.
    const auto fail = [&](const std::string& scope, const std::string& message, const char* type) {
        response.errors.push_back({prefix + message, type, scope, "DezoJsonFiles"});
    };
    for (const std::string& scope : scopes) {
        // The name is checked before it becomes part of a path. One that isn't a scope name reads
        // no file and ends up as not found, like a missing file.
        const std::optional<std::string> text =
            IsScopeName(scope) ? Engine::Content::Current().Text(folder + '/' + scope) : std::nullopt;
        if (!text) {
            fail(scope, "File not found. FileName:" + scope + ".json", "FileNotFound");
            continue;
        }
        const Engine::Result<Engine::Json> read = FromJson<Engine::Json>(*text);
        if (read && read->is_object()) {
            response.scopes.push_back(
                {scope, std::make_shared<Engine::Json>(*read), ConfigSource::DezoJsonFiles, SecondsNow()});
        } else {
            fail(scope,
                 "Scope '" + scope + "' deserialization Failed. Exception: " + Engine::Describe(read.error()),
                 "DeserializationFailedOnDezoJsonFile");
        }
    }
    co_return response;
}

}  // namespace Vuderaz::Platform::Configuration
