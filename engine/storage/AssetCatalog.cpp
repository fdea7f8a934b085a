/*
 * Loads templates by key as coroutines and plays a slow network for keys declared missing. Loads
 * and advance downloads both pass through Fetch, which waits and then strikes the key off the
 * missing ones. Each successful LoadTemplate is counted and needs its own ReleaseTemplate.
 */
#include "engine/storage/AssetCatalog.h"

#include "engine/async/Waits.h"
#include "engine/core/Journal.h"
#include "engine/scene/Templates.h"
#include "engine/storage/Content.h"

namespace Engine {

Exception AssetCatalog::Report(const std::string& key, const std::string& problem) {
    const std::string message = "Asset '" + key + "' can't be loaded: " + problem;
    LogError(message);
    return MakeError(message);
}

Task<> AssetCatalog::Fetch(std::string key) {
    if (missing.contains(key)) {
        co_await Seconds(downloadSeconds);
        missing.erase(key);
    } else {
        co_await NextFrame();
    }
}

Task<Result<Handle<SceneObject>>> AssetCatalog::LoadTemplate(std::string key) {
    co_await Fetch(key);
    Templates& templates = Templates::Current();
    const std::string problem = templates.Check("templates/" + key);
    if (!problem.empty()) co_return Report(key, problem);
    ++loads[key];
    co_return Handle<SceneObject>(templates.Get(key));
}

// After two loads the first release only lowers the count to 1; the second lets the original go. A
// key that isn't loaded is ignored.
void AssetCatalog::ReleaseTemplate(const std::string& key) {
    const auto load = loads.find(key);
    if (load == loads.end() || --load->second > 0) return;
    loads.erase(load);
    Templates::Current().Forget(key);
}

bool AssetCatalog::HasScene(const std::string& key) const {
    return !key.empty() && Content::Current().Exists("scenes/" + key);
}

Task<std::int64_t> AssetCatalog::DownloadSize(std::vector<std::string> keys) {
    co_await NextFrame();
    std::int64_t bytes = 0;
    for (const std::string& key : keys) {
        const auto known = missing.find(key);
        if (known != missing.end()) bytes += known->second;
    }
    co_return bytes;
}

// Fetches one key after another, so three missing keys at 1 second each take 3 seconds.
Task<> AssetCatalog::DownloadDependencies(std::vector<std::string> keys) {
    for (const std::string& key : keys) {
        co_await Fetch(key);
    }
}

}  // namespace Engine
