#include <filesystem>
#include <iostream>
#include <map>
#include <set>
#include <stdexcept>

#include "apps/command-line/CommandLine.h"
#include "apps/command-line/ReadJson.h"
#include "apps/pack-pictures/Atlas.h"

namespace {

namespace fs = std::filesystem;
using Json = Atlas::Json;

constexpr const char* help = R"(pack-pictures LIST OUT FOLDER=PATH...

Puts the game's pictures on the pages that it loads as textures. LIST says which pictures go on which page
(content/pictures/pictures.json); the drawings themselves lie beside it. Their pixels are found by folder: with ui=PATH,
"ui/close" is PATH/close.png or .webp.
)";

class PictureList {
public:
    PictureList(const fs::path& file, std::map<std::string, fs::path> folders)
        : list(ReadJson(file)),
          drawings(file.parent_path()),
          folders(std::move(folders)) {
        for (const char* section : {"slices", "pivots"}) {
            for (const auto& [name, values] : list.at(section).items()) unused.insert(name);
        }
    }

    Atlas Pack() {
        Atlas atlas(list.value("exact", false));
        for (const Atlas::Source& source : Read(list.at("alone"))) atlas.AddAlone(source);
        for (const auto& [sheet, entries] : list.at("sheets").items()) atlas.AddSheet(sheet, Read(entries));
        if (!unused.empty()) throw std::runtime_error("no such picture: " + *unused.begin());
        return atlas;
    }

private:
    // Each picture goes where it is named first.
    std::vector<Atlas::Source> Read(const Json& entries) {
        std::vector<Atlas::Source> sources;
        for (const std::string entry : entries) {
            for (const std::string& name : NamesOf(entry)) {
                if (taken.insert(name).second) sources.push_back(ReadOne(name));
            }
        }
        return sources;
    }

    // An entry is a picture, a folder for all that are in it, or ends with a star for all that begin so.
    std::set<std::string> NamesOf(const std::string& entry) const {
        const std::size_t slash = entry.find('/');
        if (slash != entry.npos && !entry.ends_with('*')) return {entry};
        const std::string folder = entry.substr(0, slash);
        const std::string beginning = slash == entry.npos ? "" : entry.substr(0, entry.size() - 1);
        std::set<std::string> names;
        for (const auto& file : fs::directory_iterator(drawings / folder)) {
            const std::string name = folder + "/" + file.path().stem().string();
            if (name.starts_with(beginning)) names.insert(name);
        }
        return names;
    }

    Atlas::Source ReadOne(const std::string& name) {
        const std::string folder = name.substr(0, name.find('/'));
        if (!folders.contains(folder))
            throw std::runtime_error("no folder '" + folder + "': content/CMakeLists.txt lists them");
        fs::path file = folders.at(folder) / name.substr(folder.size() + 1);
        file += ".png";
        if (!fs::exists(file)) file.replace_extension(".webp");
        if (!fs::exists(file)) throw std::runtime_error("there is no drawing for '" + name + "'");
        Engine::Result<Engine::Picture> picture = Engine::Picture::Read(file);
        if (!picture) throw std::runtime_error(Engine::Describe(picture.error()));
        unused.erase(name);
        const Json& density = list.at("density");
        return {name, std::move(*picture), density.contains(name) ? density.at(name) : density.at(folder),
                list.at("slices").value(name, std::vector<double>()),
                list.at("pivots").value(name, std::vector<double>())};
    }

    Json list;
    fs::path drawings;
    std::map<std::string, fs::path> folders;
    std::set<std::string> taken;
    // Names with slices or a pivot that no picture has taken yet.
    std::set<std::string> unused;
};

}  // namespace

int main(int count, char** words) try {
    CommandLine line(count, words, help);
    const fs::path list = line.Text(), out = line.Text();
    std::map<std::string, fs::path> folders;
    do {
        const std::string folder = line.Text();
        const std::size_t equals = folder.find('=');
        if (equals == folder.npos) line.Refuse("'" + folder + "' is no FOLDER=PATH");
        folders[folder.substr(0, equals)] = folder.substr(equals + 1);
    } while (!line.IsOver());
    PictureList(list, folders).Pack().Write(out);
    return 0;
} catch (const std::exception& error) {
    std::cerr << "pack-pictures: " << error.what() << '\n';
    return 1;
}
