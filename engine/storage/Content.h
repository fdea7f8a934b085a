#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Service.h"

namespace Engine {

// The files that ship with the game, found by name without ending: "Levels/12", "Configs\Rewards". A name
// never leads out of the folders given.
class Content : public Service<Content> {
public:
    // Earlier folders win over later ones.
    explicit Content(std::vector<std::filesystem::path> folders) : folders(std::move(folders)) {}

    // The file's path, trying the endings in turn; none when there is no such file.
    std::optional<std::filesystem::path> Find(std::string_view name,
                                              const std::vector<std::string>& endings = {".json",
                                                                                         ".txt"}) const;
    std::optional<std::string> Text(std::string_view name) const;
    bool Exists(std::string_view name) const { return Find(name).has_value(); }
    // The names in a folder and below it, in order, without their endings.
    std::vector<std::string> List(std::string_view folder) const;

private:
    std::vector<std::filesystem::path> folders;
};

}  // namespace Engine
