/*
 * Fetches files to disk and picks up a broken transfer where it stopped. For each file it keeps a
 * small JSON record of length, path and server version. DownloadToDisk reads that record, corrects
 * it by the size of the file on disk, and asks only for the bytes still lacking. When the answer
 * comes, the handler reads and corrects the record again, notes length and version, saves it and
 * only then calls whoever asked. The size on disk decides how much is there; the record decides
 * whether that is the whole.
 */
#include "liveops/sdk/downloads/DownloadHelper.h"

#include <charconv>
#include <chrono>
#include <ctime>
#include <iomanip>
#include <locale>
#include <nlohmann/json.hpp>
#include <sstream>
#include <system_error>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/data/Members.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Files.h"
#include "engine/web/Web.h"

namespace VUV::Liveops::Network {
namespace {

namespace fs = std::filesystem;
using Engine::Files;

struct DownloadMetadata {
    std::uint64_t downloadedBytes = 0;
    std::uint64_t contentLength = 0;  // 0 while nobody has told
    std::string path;
    std::string version;  // by the server's words, where it has any

    static auto Fields() {
        return Engine::Members<&DownloadMetadata::downloadedBytes, &DownloadMetadata::contentLength,
                               &DownloadMetadata::path, &DownloadMetadata::version>();
    }
};

void LogTransfer(const std::string& line) { Engine::Log("[DownloadHelper] " + line); }

std::string BytesOf(const DownloadMetadata& metadata) {
    return std::to_string(metadata.downloadedBytes) + "/" + std::to_string(metadata.contentLength) + " bytes";
}

fs::path MetadataPath(const fs::path& file) {
    // Only the stem counts: map.zip and map.png both lead to map.json, which is why the record
    // holds the path too.
    return Files::Current().PathOf("VUV.Liveops.Network.DownloadHelper/" + file.stem().string() + ".json");
}

DownloadMetadata LoadMetadata(const fs::path& file) {
    const DownloadMetadata fresh{.path = file.string()};
    const auto text = Engine::ReadWholeFile(MetadataPath(file));
    if (!text) return fresh;
    try {
        auto metadata = Engine::ReadAs<DownloadMetadata>(Engine::ParseJson(*text));
        // Names that differ only in their endings share a record: it may be another file's.
        return metadata.path == fresh.path ? metadata : fresh;
    } catch (const Engine::DataError& error) {
        LogTransfer("Starting over for `" + fresh.path + "`: " + error.what());
        return fresh;
    }
}

void SaveMetadata(const fs::path& file, const DownloadMetadata& metadata) {
    const auto written =
        Engine::WriteWholeFile(MetadataPath(file), Engine::WriteJson(Engine::DataWriter().Write(metadata)));
    if (!written) Engine::LogWarning(std::string("[DownloadHelper] ") + written.error()->what());
}

// The disk knows best.
void SyncWithFile(const fs::path& file, DownloadMetadata& metadata) {
    std::error_code missing;
    const std::uint64_t size = fs::file_size(file, missing);
    if (missing) {
        LogTransfer("File `" + metadata.path + "` not found, resetting metadata");
        // The length goes too, since it told of the file that is gone. The version may stay: it is
        // sent only along with a Range, and that needs earlier bytes.
        metadata.downloadedBytes = metadata.contentLength = 0;
    } else {
        LogTransfer("File `" + metadata.path + "` exists, has " + std::to_string(size) + " bytes");
        metadata.downloadedBytes = size;
    }
}

// Only an answer that brought the file, or some of it, says how long the file is.
void TakeLength(const Engine::WebAnswer& answer, std::uint64_t earlierBytes, DownloadMetadata& metadata) {
    if (answer.IsSuccess()) {
        metadata.contentLength = metadata.downloadedBytes;
    } else if (answer.status == 200 || answer.status == 206) {
        const std::string length = answer.headers.Find("Content-Length").value_or("");
        std::uint64_t rest = 0;
        std::from_chars(length.data(), length.data() + length.size(), rest);
        // The header of a 206 counts the rest alone: with 1000 bytes there and 3000 to come, the
        // length is 4000. A missing or unreadable header leaves rest at 0, and the old length
        // stands.
        if (rest != 0) metadata.contentLength = rest + (answer.status == 206 ? earlierBytes : 0);
    }
}

// A tag that begins so stands for files that are only alike.
std::string VersionIn(const Engine::WebAnswer& answer) {
    const std::string tag = answer.headers.Find("ETag").value_or("");
    // If-Range takes no weak tag, so the date of the last change serves instead; with neither, the
    // version stays empty.
    return tag.empty() || tag.starts_with("W/") ? answer.headers.Find("Last-Modified").value_or("") : tag;
}

// As servers write it: Tue, 29 Dec 2026 20:00:00 GMT
std::string LastChangeOf(const fs::path& file) {
    using std::chrono::file_clock, std::chrono::system_clock;
    const std::time_t moment = system_clock::to_time_t(
        std::chrono::floor<std::chrono::seconds>(file_clock::to_sys(fs::last_write_time(file))));
    std::ostringstream text;
    // The names of day and month must be English, whatever locale the game runs in.
    text.imbue(std::locale::classic());
    text << std::put_time(std::gmtime(&moment), "%a, %d %b %Y %H:%M:%S GMT");
    return text.str();
}

// Whoever asks for the rest of a whole file hears that there is none.
bool HasItAll(const Engine::WebAnswer& answer, std::uint64_t earlierBytes) {
    return answer.headers.Find("Content-Range") == "bytes */" + std::to_string(earlierBytes);
}

}  // namespace

float Download::PercentCompleted() const {
    const auto earlier = static_cast<double>(earlierBytes);
    const double expected = earlier + static_cast<double>(transfer.Expected().value_or(0));
    if (earlierBytes == 0 || !transfer.Expected()) return transfer.Progress() * 100;
    // With 1000 bytes from before, 3000 expected and 500 received, this is 1500 of 4000, or 37.5.
    return static_cast<float>((earlier + static_cast<double>(transfer.Received())) / expected * 100);
}

fs::path DownloadHelper::GetPathForUrl(std::string_view url) {
    // Cut first, as a query may hold slashes of its own.
    url = url.substr(0, url.find_first_of("?#"));
    const std::size_t host = url.find("://");
    const std::size_t slash = url.rfind('/');
    // An address that ends with its host has no slash but the two of ://, and without the last
    // check the host would pass for a file name.
    const bool namesFile = host != url.npos && slash != url.npos && slash > host + 2;
    const std::string_view name = namesFile ? url.substr(slash + 1) : "";
    if (name.empty() || name == "." || name == "..") {
        throw std::invalid_argument("'" + std::string(url) + "' names no file");
    }
    return Files::Current().PathOf("downloads/" + std::string(name));
}

Download DownloadHelper::DownloadToDisk(const std::string& url, bool overwrite, Handler whenDone) {
    const fs::path file = GetPathForUrl(url);
    LogTransfer("Starting new download of `" + url.substr(0, url.find_first_of("?#")) + "`");
    DownloadMetadata metadata = LoadMetadata(file);
    SyncWithFile(file, metadata);
    // Kept from before the overwrite branch sets the count to 0, so that the handler can tell
    // whether the file has changed.
    const std::uint64_t bytesThere = metadata.downloadedBytes;
    if (overwrite) {
        LogTransfer("Overwrite is true, forcing re-download...");
        // Without earlier bytes no Range is sent, so the whole file is asked for.
        metadata.downloadedBytes = 0;
    } else if (metadata.downloadedBytes != 0 && metadata.downloadedBytes == metadata.contentLength) {
        throw FileAlreadyExistsException("File `" + metadata.path +
                                             "` already exists and is fully downloaded. Either delete it or "
                                             "set the `overwrite` parameter to true.",
                                         metadata.path);
    }
    SaveMetadata(file, metadata);

    const std::uint64_t earlierBytes = metadata.downloadedBytes;
    Engine::WebRequest request{.url = url, .file = Engine::WebFile{.path = file, .resumes = true}};
    if (earlierBytes != 0) {
        const std::string range = "bytes=" + std::to_string(earlierBytes) + "-";
        request.headers.Set("Range", range);
        LogTransfer("Set Range header to `" + range + "`");
        // If it's another file by now, the whole of it comes. Where the game ended before the answer did,
        // nobody has noted the version.
        if (metadata.version.empty()) {
            // A file changed after this date brings a 412, and the handler then removes what was
            // there.
            request.headers.Set("If-Unmodified-Since", LastChangeOf(file));
        } else {
            request.headers.Set("If-Range", metadata.version);
        }
    }
    const auto finish = [file, bytesThere, earlierBytes,
                         whenDone = std::move(whenDone)](Engine::WebAnswer answer) {
        if (earlierBytes != 0 && Download::IsNoBeginning(answer)) {
            std::error_code ignored;
            if (HasItAll(answer, earlierBytes)) {
                answer.result = Engine::WebResult::Success;
                answer.error.clear();
            } else {
                // The next try then finds no bytes and asks for the whole.
                fs::remove(file, ignored);
            }
        }
        DownloadMetadata now = LoadMetadata(file);
        SyncWithFile(file, now);
        // If nothing has come of another one, the old one still lies there.
        const bool hasBegunAnew = answer.IsSuccess() || now.downloadedBytes != bytesThere;
        // Say an overwrite of 4000 bytes is cut off before the first byte: the status is 200, but
        // the file is still the old one, so its length and version must stand.
        if (answer.status != 200 || hasBegunAnew) TakeLength(answer, earlierBytes, now);
        if (answer.status == 200 && hasBegunAnew) now.version = VersionIn(answer);
        LogTransfer("Set metadata to " + BytesOf(now));
        SaveMetadata(file, now);
        // Last, because whoever is called may start another download, which reads the record just
        // saved.
        if (whenDone) whenDone(answer);
    };
    return {Engine::Web::Current().Send(std::move(request), finish), earlierBytes};
}

}  // namespace VUV::Liveops::Network
