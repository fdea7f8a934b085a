#include <exception>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>
#include <stdexcept>

// Texts are written side by side, a key with all its languages. The game wants a file for each language:
// collect-texts FOLDER METADATA TEXTS...

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

namespace {

Json Read(const fs::path& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error(path.string() + " can't be read");
    try {
        return Json::parse(file, nullptr, true, true);
    } catch (const Json::exception& error) {
        throw std::runtime_error(path.string() + ": " + error.what());
    }
}

void Write(const fs::path& path, const Json& json) {
    std::ofstream file(path);
    file << json.dump(1) << '\n';
    if (!file.flush()) throw std::runtime_error(path.string() + " can't be written");
}

}  // namespace

int main(int count, char** words) {
    try {
        if (count < 3) throw std::runtime_error("collect-texts FOLDER METADATA TEXTS...");
        const fs::path folder = words[1];
        const Json metaData = Read(words[2]);
        std::map<std::string, Json> languages;
        for (const auto& id : metaData.at("build_time_languages"))
            languages[id] = {{"dired_i18n_version", metaData.at("dired_i18n_version")}};

        for (int i = 3; i < count; ++i) {
            const Json file = Read(words[i]);
            for (const auto& [key, texts] : file.items()) {
                // Better a text in English than none.
                for (auto& [id, language] : languages) language[key] = texts.value(id, texts.at("en"));
            }
        }
        fs::create_directories(folder);
        for (const auto& [id, language] : languages) Write(folder / (id + ".json"), language);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
