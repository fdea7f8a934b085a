/*
 * Turns text files that are laid out by key into one JSON file for each language. Every input is
 * folded into a document per language held in memory, and nothing is written before all of them
 * are read, so an input that can't be used leaves the folder as it was. Where two files have the
 * same key, the later one wins.
 */
#include <iostream>
#include <map>

#include "apps/command-line/CommandLine.h"
#include "apps/command-line/ReadJson.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

namespace {

constexpr const char* help = R"(collect-texts FOLDER METADATA TEXTS...

Texts are written side by side, a key with all its languages. The game wants a file for each language: this makes them
in that folder. The metadata names the languages.
)";

void Write(const fs::path& path, const Json& json) {
    std::ofstream file(path);
    file << json.dump(1) << '\n';
    // A stream keeps quiet about a failed open or write. Flushing here brings out what is still
    // buffered, so a full disk is told and not lost in the destructor.
    if (!file.flush()) throw std::runtime_error(path.string() + " can't be written");
}

}  // namespace

int main(int count, char** words) {
    try {
        CommandLine line(count, words, help);
        const fs::path folder = line.Text();
        const Json metaData = ReadJson(line.Text());
        std::map<std::string, Json> languages;
        for (const auto& id : metaData.at("build_time_languages"))
            languages[id] = {{"dired_i18n_version", metaData.at("dired_i18n_version")}};

        while (!line.IsOver()) {
            const std::string path = line.Text();
            const Json file = ReadJson(path);
            // With the languages en and de, {"ok": {"en": "OK"}} puts "OK" into both.
            for (const auto& [key, texts] : file.items()) {
                if (!texts.contains("en")) throw std::runtime_error(path + ": " + key + " has no \"en\"");
                // Better a text in English than none.
                for (auto& [id, language] : languages) language[key] = texts.value(id, texts.at("en"));
            }
        }
        fs::create_directories(folder);
        for (const auto& [id, language] : languages) Write(folder / (id + ".json"), language);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "collect-texts: " << error.what() << '\n';
        return 1;
    }
}
