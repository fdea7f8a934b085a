#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Name.h"
#include "engine/core/Service.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Parts of the game that aren't needed from the start, asked for by key: the next piece of the park, a
// season's dialogs. What is asked for is there in a later frame; a load that fails is logged as well.
//
// All of it ships with the game, so nothing has to travel. To see how the game bears a slow network, parts of
// it can be declared missing.
class AssetCatalog : public Service<AssetCatalog> {
public:
    // The original of a template, to be copied. It leaves memory when it was released as often as loaded.
    Task<Result<Handle<SceneObject>>> LoadTemplate(std::string key);
    void ReleaseTemplate(const std::string& key);
    bool HasScene(const std::string& key) const;

    // Bytes that have to come over the network before these can be loaded, and fetching them in advance.
    Task<std::int64_t> DownloadSize(std::vector<std::string> keys);
    Task<> DownloadDependencies(std::vector<std::string> keys);

    void DeclareMissing(const std::string& key, std::int64_t bytes) { missing[key] = bytes; }
    float downloadSeconds = 1;

private:
    Task<> Fetch(std::string key);
    static Exception Report(const std::string& key, const std::string& problem);

    std::map<std::string, std::int64_t> missing;
    std::map<std::string, int> loads;
};

}  // namespace Engine
