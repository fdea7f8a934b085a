/*
 * Stores scopes as encrypted files and reads them back, as a configuration provider. The public
 * methods hand their work to a background thread with a copy of `place`, whose Read and Write
 * handle one scope each. Write wraps a scope in a record with the game's version, and Read unwraps
 * it and checks that version, so the two must change together. Failed reads become errors in the
 * response, and failed writes are only logged.
 */
#include "platform/configuration/DiskCache.h"

#include "engine/core/Version.h"
#include "engine/storage/Files.h"

namespace Vuderaz::Platform::Configuration {
namespace {

namespace fs = std::filesystem;
using Engine::Json;

}  // namespace

DiskCache::DiskCache(fs::path folder, std::string gameVersion, Engine::AesKey key,
                     const PlatformThreading& threading, PlatformLogger logger)
    : place{std::move(folder), std::move(gameVersion), std::move(key), std::move(logger)},
      threading(threading) {}

Engine::Task<GetScopesResponse> DiskCache::GetScopes(std::vector<std::string> scopes,
                                                     GetScopesArguments) const {
    // Taken when the question is put, and given to all scopes below. `createdAt` thus tells when a
    // scope was asked for here, not when the service sent it.
    const std::int64_t now = SecondsNow();
    return threading.Dispatch(
        [place = place, scopes = std::move(scopes), now] {
            GetScopesResponse response;
            if (fs::exists(place.folder)) {
                for (const std::string& scope : scopes) place.Read(scope, response);
            } else {
                response.errors.push_back(
                    {PrefixOf(ConfigSource::DiskCache) + "Directory Not Found", "DirectoryNotFound"});
            }
            for (ConfigScope& found : response.scopes) found.createdAt = now;
            // Read fills in message, type and scope only, so the provider's name is added here for
            // all errors at once.
            for (ErrorMetadata& error : response.errors) error.configProvider = "DiskCache";
            return response;
        },
        ThreadType::Background);
}

void DiskCache::Place::Read(const std::string& scope, GetScopesResponse& response) const {
    const std::string prefix = PrefixOf(ConfigSource::DiskCache);
    const auto fail = [&](const std::string& message, const char* type) {
        response.errors.push_back({prefix + message, type, scope});
    };
    // A name that can't be a file's is never joined to the folder. It is reported like a missing
    // file.
    const std::optional<std::string> bytes =
        IsScopeName(scope) ? Engine::ReadWholeFile(folder / scope) : std::nullopt;
    if (!bytes) return fail("File not found. FileName:" + scope, "FileNotFound");
    const Result<Json> read = FromJson<Json>(Engine::Decrypt(*bytes, key).value_or(""));
    if (!read || !read->is_object()) {
        return fail(
            "Scope '" + scope + "' deserialization Failed. Exception: " + Engine::Describe(read.error()),
            "DeserializationFailedOnDiskCache");
    }
    Json document = *read;
    // Only an object with both members is taken for a record by Write. Any other object is itself
    // the scope and has no version to check.
    if (document.contains("rawScope") && document.contains("version")) {
        const Json& stored = document["version"];
        const auto version =
            Engine::ParseVersion(stored.is_string() ? stored.get_ref<const std::string&>() : "");
        // With game version 1.3.0, a record from 1.2.0 is removed and reported, which lets the
        // next provider fill in. A stored version that can't be parsed doesn't count as another
        // one, and the record is used.
        if (version && version != Engine::ParseVersion(gameVersion)) {
            fs::remove(folder / scope);
            return fail("Scope '" + scope + "' found but the game version does not match. To be deleted.",
                        "GameVersionDoesNotMatch");
        }
        // The inner value is copied first, because it lives inside the document that it replaces.
        // Round brackets matter: in braces the JSON library would make an array of it.
        document = Json(document["rawScope"]);
        if (!document.is_object()) {
            return fail("Scope '" + scope + "' deserialization Failed. Exception: no object",
                        "DeserializationFailedOnDiskCache");
        }
    }
    logger.LogInfo(prefix + "scope '" + scope + "' found.");
    response.scopes.push_back({scope, std::make_shared<Json>(std::move(document)), ConfigSource::DiskCache});
}

Engine::Task<> DiskCache::SaveScopes(std::vector<ConfigScope> scopes) const {
    return threading.Dispatch(
        [place = place, scopes = std::move(scopes)] {
            for (const ConfigScope& scope : scopes) place.Write(scope);
        },
        ThreadType::Background);
}

void DiskCache::Place::Write(const ConfigScope& scope) const {
    // One bad name is logged and passed over, and the other scopes are still written.
    if (!IsScopeName(scope.scopeName)) return logger.LogError("[Configuration] No file can have this name");
    // Pairs that begin with a string make an object: {"rawScope": {...}, "version": "1.3.0"}.
    const Json record{{"rawScope", *scope.rawScope}, {"version", gameVersion}};
    const Result<> written =
        Engine::WriteWholeFile(folder / scope.scopeName, Engine::Encrypt(ToJson(record), key));
    const std::string prefix = PrefixOf(ConfigSource::DiskCache);
    if (written) {
        logger.LogInfo(prefix + "Stored config of scope " + scope.scopeName);
    } else {
        logger.LogError(prefix + "TryWriteEncoded Failed. Exception: " + Engine::Describe(written.error()));
    }
}

Engine::Task<> DiskCache::DeleteAll() const {
    return threading.Dispatch(
        [place = place] {
            // With an error code to fill, remove_all reports file system errors there instead of
            // throwing them on the background thread.
            std::error_code ignored;
            fs::remove_all(place.folder, ignored);
            place.logger.LogInfo("[Configuration] Disk Cache Cleaned");
        },
        ThreadType::Background);
}

}  // namespace Vuderaz::Platform::Configuration
