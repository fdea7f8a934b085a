#pragma once

#include <optional>
#include <string>

#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Engine {

// Records among the files that ship with the game. Promised to other programs.
struct FileUtils {
    // None when there is no such file. One that doesn't fit, down to a member that nobody knows, is a fault
    // of ours and throws DataError.
    template <class T>
    static std::optional<T> LoadJsonFile(const std::string& path) {
        const std::optional<std::string> text = Content::Current().Text(path);
        if (!text) return std::nullopt;
        T record{};
        DataReader::Within(
            path, [&] { DataReader(DataReader::UnknownMembers::Refused).Read(ParseJson(*text), record); });
        return record;
    }

    static bool FileExists(const std::string& path) { return Content::Current().Exists(path); }
};

}  // namespace Engine
