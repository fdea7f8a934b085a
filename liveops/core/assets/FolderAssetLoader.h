#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"
#include "liveops/core/assets/IAssetLoader.h"

namespace VUV::Liveops::Core::AssetLoader {

// An offer that lies in a folder of this machine. "assetMapping.json" tells what each of its names stands
// for:
//
//     {"template": "template.html", "basket": "basket.png", "button": "ui/btn-green", "title": "dialog
//     title"}
//
// A file of the folder, or else one of the game's own pictures or text styles. A font is a file as well,
// "fair.ttf"; one that it doesn't list is the game's own.
class FolderAssetLoader : public IAssetLoader {
public:
    FolderAssetLoader(const std::string& contentId, std::filesystem::path folder,
                      Fallbacks fallbackObjects = {});
    ~FolderAssetLoader() override { UnloadAssets(); }

    bool IsReady() const override { return assetMapping.has_value(); }
    Engine::Task<Engine::Result<>> PrepareAssets() override;
    Engine::Task<Engine::Result<>> LoadAssets(std::vector<AssetKeyType> assets) override;
    void UnloadAssets() override;

protected:
    const Asset* Loaded(std::string_view key) const override;

private:
    static Engine::Task<Engine::Result<>> Prepare(Engine::Handle<FolderAssetLoader> self);
    static Engine::Task<Engine::Result<>> Load(Engine::Handle<FolderAssetLoader> self,
                                               std::vector<AssetKeyType> assets);
    static Engine::Task<Engine::Result<>> LoadOne(Engine::Handle<FolderAssetLoader> self, AssetKeyType asset);
    // What the game has already, needs no file.
    std::optional<Asset> OwnAsset(const AssetKeyType& asset) const;

    // How those of its pictures begin: the same offer may be on the screen twice.
    std::string pictureNames;
    std::filesystem::path folder;
    Fallbacks fallbackObjects;
    std::optional<Engine::OrderedMap<std::string, std::string>> assetMapping;
    std::map<std::string, Asset, std::less<>> assetCache;
};

}  // namespace VUV::Liveops::Core::AssetLoader
