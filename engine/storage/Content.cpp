#include "engine/storage/Content.h"

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

namespace Engine {
namespace {

namespace fs = std::filesystem;

// Names use either slash. One that would lead upwards or start at the root names nothing.
std::optional<fs::path> Relative(std::string_view name) {
    std::string text(name);
    std::ranges::replace(text, '\\', '/');
    const fs::path path(text);
    if (path.is_absolute()) return std::nullopt;
    if (std::ranges::find(path, fs::path("..")) != path.end()) return std::nullopt;
    return path;
}

}  // namespace

std::optional<std::string> ReadWholeFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}

std::optional<fs::path> Content::Find(std::string_view name, const std::vector<std::string>& endings) const {
    const std::optional<fs::path> relative = Relative(name);
    if (!relative || relative->empty()) return std::nullopt;
    for (const fs::path& folder : folders) {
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
    const std::optional<fs::path> relative = Relative(folder);
    if (!relative) return {};
    for (const fs::path& root : folders) {
        std::error_code ignored;
        for (const auto& entry : fs::recursive_directory_iterator(root / *relative, ignored)) {
            if (!entry.is_regular_file()) continue;
            names.insert(fs::relative(entry.path(), root).replace_extension().generic_string());
        }
    }
    return {names.begin(), names.end()};
}

}  // namespace Engine
