/*
 * Loads an offer's texts, pictures and fonts into a cache by key. PrepareAssets must succeed
 * first, since its mapping tells LoadAssets which file or game asset a key means. LoadOne then
 * caches at once what OwnAsset can supply and reads the rest from the folder, texts and pictures
 * on the thread pool. The loader may be gone when such a read ends, so the tasks hold a Handle and
 * test it before they touch members again.
 */
#include "liveops/core/assets/FolderAssetLoader.h"

#include <span>
#include <system_error>
#include <utility>

#include "engine/async/ThreadPool.h"
#include "engine/async/WhenAll.h"
#include "engine/core/Format.h"
#include "engine/data/ReadData.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprites.h"
#include "engine/storage/Files.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextStyles.h"

namespace VUV::Liveops::Core::AssetLoader {
namespace {

using namespace Engine;

// A name for which PathWithin gives no path is reported like a missing file.
Result<std::string> ReadFileWithin(const std::filesystem::path& folder, const std::string& name) {
    const std::optional<std::filesystem::path> path = PathWithin(name);
    std::error_code ignored;
    if (!path || !std::filesystem::is_regular_file(folder / *path, ignored)) {
        return MakeError("There is no file " + name);
    }
    std::optional<std::string> content = ReadWholeFile(folder / *path);
    return content ? Result<std::string>(std::move(*content))
                   : MakeError("The file " + name + " can't be read");
}

Result<Picture> ReadPictureWithin(const std::filesystem::path& folder, const std::string& name) {
    const Result<std::string> file = ReadFileWithin(folder, name);
    if (!file) return file.error();
    return Picture::From({reinterpret_cast<const std::uint8_t*>(file->data()), file->size()});
}

bool IsFontFile(const std::string& name) { return name.ends_with(".ttf") || name.ends_with(".otf"); }

// A font is kept as a style, whose weight holds the number that Fonts gave it.
Result<IAssetLoader::Asset> ReadFontWithin(const std::filesystem::path& folder, const std::string& name) {
    const std::optional<std::filesystem::path> path = PathWithin(name);
    const std::optional<int> font = path ? Fonts::Current().Add(folder / *path) : std::nullopt;
    if (!font) return MakeError("There is no font " + name);
    TextStyle style;
    style.weight = *font;
    return IAssetLoader::Asset(style);
}

Exception Gone() { return MakeError("The offer's assets were given up"); }

}  // namespace

FolderAssetLoader::FolderAssetLoader(const std::string& contentId, std::filesystem::path folder,
                                     Fallbacks fallbackObjects)
    : folder(std::move(folder)),
      fallbackObjects(std::move(fallbackObjects)) {
    // Counts the loaders of all offers together: if the second one is for "fair", its "basket"
    // becomes the picture "fair 2/basket".
    static int loaders = 0;
    pictureNames = Format("{0} {1}/", contentId, ++loaders);
}

Task<Result<>> FolderAssetLoader::PrepareAssets() { return Prepare(this); }

Task<Result<>> FolderAssetLoader::Prepare(Handle<FolderAssetLoader> self) {
    // The folder is copied into the job, which may outlive the loader.
    const auto read = ThreadPool::Current().Run(
        [folder = self->folder] { return ReadFileWithin(folder, "assetMapping.json"); });
    const Result<std::string> text = co_await read;
    if (!self) co_return Gone();
    if (!text) co_return MakeError("Missing assetMapping.json");
    try {
        // Read into a local first, so that a broken list leaves assetMapping, and with it IsReady,
        // as it was.
        OrderedMap<std::string, std::string> mapping;
        DataReader().Read(ParseJson(*text), mapping);
        self->assetMapping = std::move(mapping);
    } catch (const DataError& error) {
        co_return MakeError("assetMapping.json: " + std::string(error.what()));
    }
    co_return Result<>();
}

Task<Result<>> FolderAssetLoader::LoadAssets(std::vector<AssetKeyType> assets) {
    return Load(this, std::move(assets));
}

Task<Result<>> FolderAssetLoader::Load(Handle<FolderAssetLoader> self, std::vector<AssetKeyType> assets) {
    if (!self->IsReady()) co_return MakeError("Asset Loader not initialized");
    std::vector<Task<Result<>>> loads;
    // If one fails, those already cached stay, and a later call skips them.
    for (AssetKeyType& asset : assets) loads.push_back(LoadOne(self, std::move(asset)));
    co_return co_await WhenAll(std::move(loads));
}

Task<Result<>> FolderAssetLoader::LoadOne(Handle<FolderAssetLoader> self, AssetKeyType asset) {
    if (self->assetCache.contains(asset.key)) co_return Result<>();
    // Asked before the folder, so that a listed picture or style of the game isn't taken for a
    // file name.
    if (std::optional<Asset> own = self->OwnAsset(asset)) {
        self->assetCache.emplace(asset.key, std::move(*own));
        co_return Result<>();
    }
    // Only a text or a picture can be unlisted here, as OwnAsset has an answer for each unlisted
    // font.
    const std::string* const mapped = self->assetMapping->Find(asset.key);
    if (mapped == nullptr) {
        co_return MakeError(
            Format("Asset {0} not found. No fallback for '{1}' type.", asset.key, asset.type));
    }
    if (asset.type == AssetType::Text) {
        const auto read = ThreadPool::Current().Run(
            [folder = self->folder, file = *mapped] { return ReadFileWithin(folder, file); });
        Result<std::string> text = co_await read;
        if (!text) co_return text.error();
        if (!self) co_return Gone();
        self->assetCache.emplace(asset.key, std::move(*text));
    } else if (asset.type == AssetType::Font) {
        Result<Asset> font = ReadFontWithin(self->folder, *mapped);
        if (!font) co_return font.error();
        self->assetCache.emplace(asset.key, std::move(*font));
    } else {
        const auto read = ThreadPool::Current().Run(
            [folder = self->folder, file = *mapped] { return ReadPictureWithin(folder, file); });
        Result<Picture> picture = co_await read;
        if (!picture) co_return picture.error();
        if (!self) co_return Gone();
        const Name name = self->pictureNames + asset.key;
        // The key is cached only once the picture is added, so UnloadAssets doesn't remove a name
        // that this loader failed to add.
        if (!Sprites::Current().Add(name, std::move(*picture)))
            co_return MakeError("There are too many pictures");
        self->assetCache.emplace(asset.key, name);
    }
    co_return Result<>();
}

// Relies on the mapping being there, which Load checks. None means that LoadOne must look in the
// folder or fail.
std::optional<IAssetLoader::Asset> FolderAssetLoader::OwnAsset(const AssetKeyType& asset) const {
    const std::string* const mapped = assetMapping->Find(asset.key);
    const auto fallback = fallbackObjects.find(asset.type);
    if (mapped == nullptr && fallback != fallbackObjects.end()) return fallback->second;
    // "fair.ttf" is left to the folder, while "dialog title" is looked up among the text styles.
    // An unknown style, or a font without an entry or fallback, gets the default one.
    if (asset.type == AssetType::Font && !(mapped != nullptr && IsFontFile(*mapped))) {
        const TextStyle* const style = mapped != nullptr ? TextStyles::Current().Find(*mapped) : nullptr;
        return style != nullptr ? *style : TextStyle();
    }
    // A listed picture that Sprites doesn't know falls through, to be read as a file.
    if (asset.type == AssetType::Sprite && mapped != nullptr && Sprites::Current().Contains(*mapped)) {
        return Name(*mapped);
    }
    return std::nullopt;
}

// Leaves the mapping, so LoadAssets works again without another PrepareAssets.
void FolderAssetLoader::UnloadAssets() {
    // At the end of the run the pictures may have gone first.
    for (const auto& [key, asset] : assetCache) {
        const Name* const picture = std::get_if<Name>(&asset);
        if (picture != nullptr && Sprites::Exists()) Sprites::Current().Remove(*picture);
    }
    assetCache.clear();
}

// The pointer holds until UnloadAssets, as a std::map doesn't move its entries when others are
// added.
const IAssetLoader::Asset* FolderAssetLoader::Loaded(std::string_view key) const {
    const auto asset = assetCache.find(key);
    return asset != assetCache.end() ? &asset->second : nullptr;
}

}  // namespace VUV::Liveops::Core::AssetLoader
