/*
 * Brings a page over the network into a folder of its own, from which FolderAssetLoader then reads
 * it. PrepareAssets downloads the catalog, then the files it lists, and writes the catalog last,
 * so its presence marks a complete page. When reading or loading fails, the catalog is removed,
 * and the next PrepareAssets goes through the files again and downloads only those that don't
 * match. Hashing and writing run on the thread pool. KeepOnly clears away the folders of pages
 * that are no longer wanted.
 */
#include "liveops/sdk/offers/RemoteCatalogAssetLoader.h"

#include <atomic>
#include <system_error>

#include "engine/async/ThreadPool.h"
#include "engine/async/WhenAll.h"
#include "engine/core/Crypto.h"
#include "engine/core/Format.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Files.h"
#include "engine/web/Web.h"

namespace VUV::Liveops::Core::AssetLoader {
namespace {

using namespace Engine;

constexpr const char* catalogName = "catalog.json";
// No page is larger, and no screen waits for one that is.
constexpr std::size_t mostFiles = 200;
// In bytes: 20 << 20 is 20,971,520, or 20 MiB.
constexpr std::uint64_t largestPage = 20 << 20;

struct CatalogFile {
    std::string key;
    std::uint64_t size = 0;
    std::string sha256;

    static auto Fields() { return Members<&CatalogFile::key, &CatalogFile::size, &CatalogFile::sha256>(); }
};

struct Catalog {
    std::vector<CatalogFile> files;

    static auto Fields() { return Members<&Catalog::files>(); }

    // Each size is capped just above the limit before it is added. A single oversized file still
    // pushes the sum over it, yet the sum can't wrap around: 200 files give at most 200 *
    // 20,971,521 = 4,194,304,200.
    std::uint64_t Size() const {
        std::uint64_t size = 0;
        for (const CatalogFile& file : files) size += std::min(file.size, largestPage + 1);
        return size;
    }
};

// The hash turns an address of whatever length and characters into 64 hex digits that can serve as
// a folder name. KeepOnly compares folders by this name, so both must go through here.
std::string NameOf(const std::string& catalog) { return ToHex(Sha256(catalog)); }
std::filesystem::path FolderOf(const std::string& catalog) {
    return Files::Current().PathOf("pages/" + NameOf(catalog));
}

Result<Catalog> ReadCatalog(std::string_view text) {
    try {
        Catalog catalog = ReadAs<Catalog>(ParseJson(text));
        // The number of files is tested first, which bounds the sum in Size(). Exactly 200 files
        // or exactly 20 MiB still pass.
        if (catalog.files.size() > mostFiles || catalog.Size() > largestPage) {
            return MakeError("The page is too large");
        }
        return catalog;
    } catch (const DataError&) {
        return CaughtException();
    }
}

Task<Result<std::string>> Download(std::string address) {
    const Completion<Result<std::string>> arrived;
    WebRequest request;
    request.url = std::move(address);
    request.timeout = std::chrono::seconds(60);
    // The callback holds its own copy of the completion, since this function may have returned
    // long before the answer comes.
    Web::Current().Send(std::move(request), [arrived](const WebAnswer& answer) {
        arrived.TrySet(answer.IsSuccess() ? Result<std::string>(answer.data) : MakeError(answer.error));
    });
    return arrived.Task();
}

// One that lies there from an earlier try, which was broken off, is as good.
bool IsThere(const std::filesystem::path& path, const CatalogFile& file) {
    std::error_code error;
    // Comparing sizes is cheap and spares hashing a file that can't match. For a missing file
    // `file_size` returns the largest possible number and sets the error; testing the error too
    // catches an entry that claims that very size.
    if (std::filesystem::file_size(path, error) != file.size || error) return false;
    return ToHex(Sha256(ReadWholeFile(path).value_or(""))) == file.sha256;
}

// Somebody who leaves the park and comes back may fetch the same page twice at a time: each writes a file of
// its own, and it doesn't matter whose stays.
Result<> Write(const std::filesystem::path& path, const std::string& content) {
    static std::atomic<int> writers = 0;
    // The name gets a number, such as "a.png.3", in the same folder, so that the rename stays
    // within one file system and puts the finished file in place in one step.
    std::filesystem::path own = path;
    own += "." + std::to_string(++writers);
    if (Result<> written = WriteWholeFile(own, content); !written) return written;
    std::error_code error;
    std::filesystem::rename(own, path, error);
    return error ? MakeError(error.message()) : Result<>();
}

Result<> Keep(const std::filesystem::path& path, const CatalogFile& file, const std::string& content) {
    // Checked before writing, so damaged content never gets the file's name. The hashes are
    // compared as text, so the letter case counts too.
    if (ToHex(Sha256(content)) != file.sha256) return MakeError("The file " + file.key + " came damaged");
    return Write(path, content);
}

Task<Result<>> FetchFile(CatalogFile file, std::string address, std::filesystem::path folder) {
    const std::optional<std::filesystem::path> name = PathWithin(file.key);
    if (!name) co_return MakeError("No file can have this name: " + file.key);
    const std::filesystem::path path = folder / *name;
    // Reading and hashing happen on the pool. If 7 of 10 files survived a broken-off try, only the
    // other 3 are downloaded.
    const auto looking = ThreadPool::Current().Run([=] { return IsThere(path, file); });
    const bool isThere = co_await looking;
    if (isThere) co_return Result<>();
    const Result<std::string> content = co_await Download(std::move(address));
    if (!content) co_return content.error();
    const auto writing = ThreadPool::Current().Run([=] { return Keep(path, file, *content); });
    const Result<> written = co_await writing;
    co_return written;
}

// The list comes last: half a page is never taken for a whole one.
Task<Result<>> FetchPage(std::string address, std::filesystem::path folder) {
    const Result<std::string> text = co_await Download(address);
    if (!text) co_return text.error();
    const Result<Catalog> catalog = ReadCatalog(*text);
    if (!catalog) co_return catalog.error();
    // Keeps everything up to the last slash: "a/b/catalog.json" gives "a/b/", to which the key of
    // each file is added.
    const std::string base = address.substr(0, address.rfind('/') + 1);
    std::vector<Task<Result<>>> files;
    for (const CatalogFile& file : catalog->files) files.push_back(FetchFile(file, base + file.key, folder));
    const Result<> all = co_await WhenAll(std::move(files));
    if (!all) co_return all;
    // The text is written just as it came, and only after all files succeeded.
    const auto writing = ThreadPool::Current().Run([=] { return Write(folder / catalogName, *text); });
    const Result<> written = co_await writing;
    co_return written;
}

// Without its list a page isn't there, and what is good of it isn't fetched twice. One that was given up
// meanwhile has no fault.
Task<Result<>> FetchAgainIfItFails(Handle<IAssetLoader> loader, std::string catalog, Task<Result<>> loading) {
    // Nothing is fetched here, and the caller still gets the error. Removing the catalog only
    // makes the next PrepareAssets take the way through FetchPage.
    const Result<> loaded = co_await loading;
    std::error_code ignored;
    if (!loaded && loader) std::filesystem::remove(FolderOf(catalog) / catalogName, ignored);
    co_return loaded;
}

}  // namespace

// The base class is built first and reads `address` before it is moved into `catalog`.
RemoteCatalogAssetLoader::RemoteCatalogAssetLoader(const std::string& contentId, std::string address,
                                                   Fallbacks fallbackObjects)
    : FolderAssetLoader(contentId, FolderOf(address), std::move(fallbackObjects)),
      catalog(std::move(address)) {}

Task<Result<>> RemoteCatalogAssetLoader::PrepareAssets() { return Fetch(this); }

Task<Result<>> RemoteCatalogAssetLoader::Fetch(Handle<RemoteCatalogAssetLoader> self) {
    const std::string catalog = self->catalog;
    if (!catalog.starts_with("https://")) co_return MakeError("Catalog is empty");
    const std::filesystem::path folder = FolderOf(catalog);
    std::error_code ignored;
    // Only the catalog is looked for, not the files. If the look itself fails, the page counts as
    // absent and is fetched.
    if (!std::filesystem::exists(folder / catalogName, ignored)) {
        const Result<> fetched = co_await FetchPage(catalog, folder);
        if (!fetched) co_return fetched;
        if (!self) co_return MakeError("The page was given up");
    }
    // The call names the base class, because a plain PrepareAssets() would be the override and
    // lead straight back here.
    const Result<> read =
        co_await FetchAgainIfItFails(self, catalog, self->FolderAssetLoader::PrepareAssets());
    co_return read;
}

Task<Result<>> RemoteCatalogAssetLoader::LoadAssets(std::vector<AssetKeyType> assets) {
    return FetchAgainIfItFails(this, catalog, FolderAssetLoader::LoadAssets(std::move(assets)));
}

void RemoteCatalogAssetLoader::KeepOnly(const std::set<std::string>& catalogs) {
    std::set<std::string> names;
    for (const std::string& catalog : catalogs) names.insert(NameOf(catalog));
    std::error_code ignored;
    std::vector<std::filesystem::path> old;
    // The folders are listed right here and only their removal goes to the pool, so one created
    // later isn't in the list. If "pages" doesn't exist, the iterator is at its end at once and
    // nothing is removed.
    for (const auto& folder :
         std::filesystem::directory_iterator(Files::Current().PathOf("pages"), ignored)) {
        if (!names.contains(folder.path().filename().string())) old.push_back(folder.path());
    }
    ThreadPool::Current().Post([old = std::move(old)] {
        std::error_code fault;
        for (const auto& folder : old) std::filesystem::remove_all(folder, fault);
    });
}

}  // namespace VUV::Liveops::Core::AssetLoader
