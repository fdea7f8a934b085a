#pragma once

#include <set>

#include "liveops/core/assets/FolderAssetLoader.h"

namespace VUV::Liveops::Core::AssetLoader {

// A page that comes over the network. "catalog.json" lists its files:
//
//     {"files": [{"key": "assetMapping.json", "size": 591, "sha256": "..."}, ...]}
//
// What was fetched once lies beside the player's files, and is never asked for again: a page that changes has
// another address. Only after a load that failed is it looked through again, and what is damaged fetched
// anew.
class RemoteCatalogAssetLoader final : public FolderAssetLoader {
public:
    RemoteCatalogAssetLoader(const std::string& contentId, std::string catalog,
                             Fallbacks fallbackObjects = {});

    Engine::Task<Engine::Result<>> PrepareAssets() override;
    Engine::Task<Engine::Result<>> LoadAssets(std::vector<AssetKeyType> assets) override;

    // Throws away all pages but those at these addresses.
    static void KeepOnly(const std::set<std::string>& catalogs);

private:
    static Engine::Task<Engine::Result<>> Fetch(Engine::Handle<RemoteCatalogAssetLoader> self);

    std::string catalog;
};

}  // namespace VUV::Liveops::Core::AssetLoader
