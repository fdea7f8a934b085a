#include "backend/GivenFile.h"

#include <iostream>
#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/storage/Files.h"

namespace Backend {

std::optional<Engine::Json> ReadGivenFile(const std::filesystem::path& file) {
    const std::optional<std::string> text = Engine::ReadWholeFile(file);
    if (!text) return std::nullopt;
    static std::map<std::filesystem::path, std::string> faults;
    std::string fault;
    std::optional<Engine::Json> read;
    try {
        read = Engine::ParseJson(*text);
    } catch (const Engine::DataError& error) {
        fault = error.what();
    }
    if (std::exchange(faults[file], fault) != fault && !fault.empty())
        std::cerr << file.string() << " is left out: " << fault << std::endl;
    return read;
}

}  // namespace Backend
