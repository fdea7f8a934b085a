#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Handle.h"
#include "engine/core/Name.h"
#include "engine/core/Result.h"
#include "engine/text/TextLayout.h"

namespace VUV::Liveops::Core::AssetLoader {

enum class AssetType { Text, Sprite, Font };

// An asset by the name that an offer's pages call it.
struct AssetKeyType {
    std::string key;
    AssetType type = AssetType::Text;

    friend bool operator==(const AssetKeyType&, const AssetKeyType&) = default;
};

// What an offer brings along: its template, its pictures and the looks of its texts. First the list of them
// is fetched, then what is needed of it; what was loaded stays until it is unloaded.
class IAssetLoader : public Engine::Handled {
public:
    // A text, a picture by the name under which it can be drawn, or the style that a font's letters have.
    using Asset = std::variant<std::string, Engine::Name, Engine::TextStyle>;
    // What stands in, by kind, for an asset that the list doesn't name.
    using Fallbacks = std::map<AssetType, Asset>;

    // Whether the list is there.
    virtual bool IsReady() const = 0;
    virtual Engine::Task<Engine::Result<>> PrepareAssets() = 0;
    // All of them, or the reason why one is missing.
    virtual Engine::Task<Engine::Result<>> LoadAssets(std::vector<AssetKeyType> assets) = 0;
    virtual void UnloadAssets() = 0;

    // None for what wasn't loaded, or is something else.
    template <class T>
    const T* GetAsset(std::string_view key) const {
        const Asset* const asset = Loaded(key);
        return asset != nullptr ? std::get_if<T>(asset) : nullptr;
    }

protected:
    virtual const Asset* Loaded(std::string_view key) const = 0;
};

}  // namespace VUV::Liveops::Core::AssetLoader
