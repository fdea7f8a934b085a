#include "backend/GivenFile.h"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"
#include "engine/storage/Files.h"

namespace Backend {

std::optional<Engine::Json> ReadGivenFile(const std::filesystem::path& file) {
    const std::optional<std::string> text = Engine::ReadWholeFile(file);
    if (!text) return std::nullopt;
    std::string fault;
    std::optional<Engine::Json> read;
    try {
        read = Engine::ParseJson(*text);
    } catch (const Engine::DataError& error) {
        fault = error.what();
    }
    TellFault(file, fault);
    return read;
}

void TellFault(const std::filesystem::path& file, const std::string& fault) {
    static std::map<std::filesystem::path, std::string> faults;
    if (std::exchange(faults[file], fault) != fault && !fault.empty())
        Engine::LogWarning(file.string() + " is left out: " + fault);
}

}  // namespace Backend
