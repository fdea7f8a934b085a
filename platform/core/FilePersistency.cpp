#include "platform/core/FilePersistency.h"

#include <system_error>

#include "engine/core/Journal.h"
#include "engine/storage/Files.h"

namespace Vuderaz::Platform {

namespace fs = std::filesystem;

std::optional<std::string> FilePersistency::ReadText() const { return Engine::ReadWholeFile(path); }

Engine::Result<> FilePersistency::WriteText(std::string_view text) const {
    return Engine::WriteWholeFile(path, text);
}

void FilePersistency::Delete() const {
    std::error_code ignored;
    fs::remove(path, ignored);
}

void FilePersistency::PutAside(const Engine::Exception& reason) const {
    fs::path aside = path;
    aside += ".damaged";
    std::error_code ignored;
    fs::rename(path, aside, ignored);
    Engine::LogError("The file " + path.filename().string() +
                     " is damaged and was put aside: " + Engine::Describe(reason));
}

}  // namespace Vuderaz::Platform
