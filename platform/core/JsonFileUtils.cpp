#include "platform/core/JsonFileUtils.h"

#include <array>
#include <stdexcept>

#include "engine/core/Crypto.h"
#include "engine/core/Journal.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"

namespace Vuderaz::Platform {

std::vector<std::string> JsonFileUtils::Find(const std::string& filename) {
    if (filename.empty()) throw std::invalid_argument("Filename not provided for read operation.");
    std::vector<std::string> found;
    for (std::optional<std::string>& text :
         std::array{Engine::Files::Current().Read(filename),
                    Engine::Content::Current().Text(filename.substr(0, filename.rfind('.')))}) {
        if (text) found.push_back(*std::move(text));
    }
    return found;
}

Engine::Result<std::string> JsonFileUtils::Unwrap(std::string_view encoded) {
    std::string letters(encoded);
    // Editors end files with an empty line, and break long ones.
    std::erase_if(letters, [](char letter) { return letter == '\n' || letter == '\r' || letter == ' '; });
    const std::optional<std::string> json = Engine::FromBase64(letters);
    if (!json || json->empty()) return Engine::MakeError("This is no text in Base64");
    return *json;
}

void JsonFileUtils::LogFault(const Engine::Exception& fault) { Engine::LogError(Engine::Describe(fault)); }

}  // namespace Vuderaz::Platform
