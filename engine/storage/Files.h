#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Result.h"
#include "engine/core/Service.h"

namespace Engine {

// None when there is no such file, or it can't be read.
std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);

// Whoever looks at the file sees the old content or the new, whole, even when the game is killed or the disk
// is full. Makes the folders that lead there.
Result<> WriteWholeFile(const std::filesystem::path& path, std::string_view content);
// The same without a wait for the disk, for whoever writes while the player looks on. Only when the power
// fails may the file be damaged.
Result<> WriteInPassing(const std::filesystem::path& path, std::string_view content);
// Files are their owner's alone, but for those of the game itself, such as a level out of the editor: all
// users of the machine play with them.
Result<> WriteForEverybody(const std::filesystem::path& path, std::string_view content);

// A name given from outside as a path below some folder; either slash will do. None for a name that would
// lead out of the folder.
std::optional<std::filesystem::path> PathWithin(std::string_view name);

// The player's own files, which outlive the run. They are found by name, as the game's are: "player.json",
// "configuration-data/sandbox/scope".
class Files : public Service<Files> {
public:
    // Without a folder the files live as long as this object, and leave nothing behind.
    explicit Files(std::filesystem::path folder = {});
    ~Files();

    // Where this machine keeps what belongs to its user.
    static std::filesystem::path UsualFolder();

    // Throws std::invalid_argument for a name that leads out of the folder.
    std::filesystem::path PathOf(std::string_view name) const;

    bool Exists(std::string_view name) const;
    std::optional<std::string> Read(std::string_view name) const { return ReadWholeFile(PathOf(name)); }
    Result<> Write(std::string_view name, std::string_view content) const {
        return WriteWholeFile(PathOf(name), content);
    }
    // Whether there was such a file.
    bool Delete(std::string_view name) const;

private:
    // A passing folder is made when the first path is asked for; most tests never do.
    mutable std::filesystem::path folder;
    bool passing;
};

}  // namespace Engine
