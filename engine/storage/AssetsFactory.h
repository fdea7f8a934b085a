#pragma once

#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/storage/AssetCatalog.h"

namespace Engine {

// The base of what loads a set of templates from the asset catalog, and knows when all of them have arrived.
// One that can't be loaded is never ready. Promised to other programs.
class AssetsFactory : public Handled {
public:
    explicit AssetsFactory(const std::vector<std::string>& keys);
    ~AssetsFactory() override { Dispose(); }

    // Only the keys that the factory was made with are kept.
    void LoadAsset(const std::string& key) { Load(this, key); }
    bool IsReady() const;
    // Gives back what was loaded.
    void Dispose();

protected:
    // The component of a template's top object, or none while the template isn't there.
    template <class T>
    T* Get(const std::string& key) const {
        const Handle<SceneObject>* asset = assets.Find(key);
        return asset && *asset ? (*asset)->template Get<T>() : nullptr;
    }

private:
    static Task<> Load(Handle<AssetsFactory> self, std::string key);

    OrderedMap<std::string, Handle<SceneObject>> assets;
    std::vector<std::string> loaded;
};

}  // namespace Engine
