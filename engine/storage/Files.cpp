/*
 * Reads and writes whole files through POSIX calls, and looks after a folder of files found by
 * name. Each write goes through Replace, which fills a file beside the target and renames it over
 * the old one, so a reader finds either the old content or the new. A Files made without a folder
 * gets a temporary one at the first PathOf and removes it when destroyed.
 */
#include "engine/storage/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdlib>
#include <mutex>
#include <system_error>

namespace Engine {
namespace {

namespace fs = std::filesystem;

// Closes what it opened, whatever happens in between.
class OpenFile {
public:
    // Whoever makes it says who may use it.
    OpenFile(const fs::path& path, int flags, ::mode_t users = 0)
        : descriptor(::open(path.c_str(), flags | O_CLOEXEC, users)) {
        Check(descriptor >= 0);
    }
    ~OpenFile() { ::close(descriptor); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    std::string Read() const {
        struct ::stat status {};
        Check(::fstat(descriptor, &status) == 0);
        // Room for one more tells the end. Some files don't know how long they are.
        std::string content(static_cast<std::size_t>(status.st_size) + 1, '\0');
        std::size_t end = 0;
        while (true) {
            const ssize_t count = ::read(descriptor, content.data() + end, content.size() - end);
            if (count < 0 && errno == EINTR) continue;
            Check(count >= 0);
            if (count == 0) break;
            end += static_cast<std::size_t>(count);
            // A full buffer has to grow before the next read: asked for 0 bytes, read would return
            // 0 and look like the end. A file of 10 bytes gets room for 11 and never grows; one
            // that reports 0 starts with 1 and doubles.
            if (end == content.size()) content.resize(2 * end);
        }
        content.resize(end);
        return content;
    }
    void Write(std::string_view content) const {
        // The system may take only part of what it is given, so the rest is offered again.
        while (!content.empty()) {
            const ssize_t written = ::write(descriptor, content.data(), content.size());
            if (written < 0 && errno == EINTR) continue;
            Check(written >= 0);
            content.remove_prefix(static_cast<std::size_t>(written));
        }
    }
    void Flush() const { Check(::fsync(descriptor) == 0); }

private:
    // Must directly follow the system call it judges, as another one could change errno.
    static void Check(bool successful) {
        if (!successful) throw std::system_error(errno, std::generic_category());
    }

    int descriptor;
};

enum class Disk { IsAwaited, IsLeftAlone };
constexpr ::mode_t owner = 0600, everybody = 0666;

Result<> Replace(const fs::path& path, std::string_view content, Disk disk, ::mode_t users = owner) {
    // Threads that write the same file take turns at the place beside it.
    static std::array<std::mutex, 16> places;
    // Paths share sixteen locks by their hash, so unrelated files may now and then wait for each
    // other.
    const std::scoped_lock turn(places[fs::hash_value(path) % places.size()]);
    fs::path beside = path;
    beside += ".new";
    try {
        if (path.has_parent_path()) fs::create_directories(path.parent_path());
        {
            const OpenFile file(beside, O_WRONLY | O_CREAT | O_TRUNC, users);
            file.Write(content);
            // Comes before the rename, or a power cut could leave the final name with content that
            // never reached the disk.
            if (disk == Disk::IsAwaited) file.Flush();
        }
        fs::rename(beside, path);
        return {};
    } catch (const std::system_error&) {
        const Exception error = CaughtException();
        std::error_code ignored;
        fs::remove(beside, ignored);
        return error;
    }
}

}  // namespace

// None stands for a failure to open or read as well as for a missing file.
std::optional<std::string> ReadWholeFile(const fs::path& path) {
    try {
        const OpenFile file(path, O_RDONLY);
        return file.Read();
    } catch (const std::system_error&) {
        return std::nullopt;
    }
}

Result<> WriteWholeFile(const fs::path& path, std::string_view content) {
    return Replace(path, content, Disk::IsAwaited);
}

Result<> WriteInPassing(const fs::path& path, std::string_view content) {
    return Replace(path, content, Disk::IsLeftAlone);
}

Result<> WriteForEverybody(const fs::path& path, std::string_view content) {
    return Replace(path, content, Disk::IsAwaited, everybody);
}

// Backslashes become slashes, so "Configs\Rewards" gives "Configs/Rewards". A part that is exactly
// ".." is refused, even in "a/../b", while "a..b" passes. An empty name gives an empty path, not
// none.
std::optional<fs::path> PathWithin(std::string_view name) {
    std::string text(name);
    std::ranges::replace(text, '\\', '/');
    const fs::path path(text);
    if (path.is_absolute() || text.find('\0') != text.npos) return std::nullopt;
    if (std::ranges::find(path, fs::path("..")) != path.end()) return std::nullopt;
    return path;
}

Files::Files(fs::path folder) : folder(std::move(folder)), passing(this->folder.empty()) {
    if (passing) return;
    std::error_code ignored;
    const bool isNew = fs::create_directories(this->folder, ignored);
    // What lies there is the player's alone, also in a folder that an earlier game left open.
    if (isNew || this->folder == UsualFolder()) fs::permissions(this->folder, fs::perms::owner_all, ignored);
}

Files::~Files() {
    std::error_code ignored;
    if (passing && !folder.empty()) fs::remove_all(folder, ignored);
}

// An empty XDG_DATA_HOME counts as unset, and without HOME the folder lies below the current one.
fs::path Files::UsualFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    if (data && *data) return fs::path(data) / "loopride";
    return fs::path(home ? home : ".") / ".local/share/loopride";
}

fs::path Files::PathOf(std::string_view name) const {
    const std::optional<fs::path> path = PathWithin(name);
    if (!path) throw std::invalid_argument("This name leads out of the folder: " + std::string(name));
    if (folder.empty()) {
        // mkdtemp writes the real name over the Xs in place, so it needs a string that may be
        // changed.
        std::string made = fs::temp_directory_path() / "loopride-XXXXXX";
        if (!::mkdtemp(made.data())) throw std::system_error(errno, std::generic_category(), "mkdtemp");
        folder = made;
    }
    return folder / *path;
}

// Errors of the file system count as no, but a name that PathOf refuses still throws.
bool Files::Exists(std::string_view name) const {
    std::error_code ignored;
    return fs::exists(PathOf(name), ignored);
}

bool Files::Delete(std::string_view name) const {
    std::error_code ignored;
    return fs::remove(PathOf(name), ignored);
}

}  // namespace Engine
