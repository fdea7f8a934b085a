/*
 * Finds, reads and lists shipped files by name in a row of folders, once PathWithin has accepted
 * the name.
 */
#include "engine/storage/Content.h"

#include <set>

#include "engine/storage/Files.h"

namespace Engine {

namespace fs = std::filesystem;

std::optional<fs::path> Content::Find(std::string_view name, const std::vector<std::string>& endings) const {
    const std::optional<fs::path> relative = PathWithin(name);
    if (!relative || relative->empty()) return std::nullopt;
    for (const fs::path& folder : folders) {
        // All endings are tried in one folder before the next, so a .txt in the first wins over a
        // .json in the second.
        for (const std::string& ending : endings) {
            fs::path path = folder / *relative;
            path += ending;
            std::error_code ignored;
            if (fs::is_regular_file(path, ignored)) return path;
        }
    }
    return std::nullopt;
}

std::optional<std::string> Content::Text(std::string_view name) const {
    const std::optional<fs::path> path = Find(name);
    return path ? ReadWholeFile(*path) : std::nullopt;
}

std::vector<std::string> Content::List(std::string_view folder) const {
    std::set<std::string> names;
    const std::optional<fs::path> relative = PathWithin(folder);
    if (!relative) return {};
    for (const fs::path& root : folders) {
        std::error_code ignored;
        // The set sorts the names and merges doubles: Levels/12.json in one folder and
        // Levels/12.txt in another are listed once, as "Levels/12". A folder that doesn't exist
        // adds nothing.
        for (const auto& entry : fs::recursive_directory_iterator(root / *relative, ignored)) {
            if (!entry.is_regular_file()) continue;
            names.insert(fs::relative(entry.path(), root).replace_extension().generic_string());
        }
    }
    return {names.begin(), names.end()};
}

}  // namespace Engine
