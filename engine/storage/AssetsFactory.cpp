/*
 * Loads templates for a fixed set of keys, keeps count of what arrived, and gives it all back when
 * disposed of.
 */
#include "engine/storage/AssetsFactory.h"

#include <algorithm>

namespace Engine {

AssetsFactory::AssetsFactory(const std::vector<std::string>& keys) {
    for (const std::string& key : keys) assets.Set(key, {});
}

Task<> AssetsFactory::Load(Handle<AssetsFactory> self, std::string key) {
    const Result<Handle<SceneObject>> asset = co_await AssetCatalog::Current().LoadTemplate(key);
    if (!asset) co_return;
    // The factory went while the template was loading. Its load is given back here, or the
    // catalog's count would never reach zero.
    if (!self) {
        AssetCatalog::Current().ReleaseTemplate(key);
        co_return;
    }
    self->loaded.push_back(key);
    if (self->assets.Contains(key)) self->assets.Set(key, *asset);
}

bool AssetsFactory::IsReady() const {
    return std::ranges::all_of(assets, [](const auto& entry) { return static_cast<bool>(entry.second); });
}

void AssetsFactory::Dispose() {
    // The list is emptied first, so that the destructor's call after an earlier Dispose gives
    // nothing back twice.
    for (const std::string& key : std::exchange(loaded, {})) {
        if (AssetCatalog::Exists()) AssetCatalog::Current().ReleaseTemplate(key);
    }
}

}  // namespace Engine
