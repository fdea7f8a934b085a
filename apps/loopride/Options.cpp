#include "apps/loopride/Options.h"

#include <sstream>
#include <stdexcept>

#include "engine/drive/Words.h"
#include "engine/storage/Files.h"

std::string Options::Help() { return Engine::ReadWholeFile(LOOPRIDE_HELP).value_or(""); }

namespace {

// "127.0.0.1:8443,3250,12300"
Vuderaz::Platform::LocalServers ReadServers(const std::string& text) {
    const std::size_t colon = text.rfind(':');
    std::istringstream ports(colon == text.npos ? "" : text.substr(colon + 1));
    Vuderaz::Platform::LocalServers servers;
    for (std::string* address : {&servers.web, &servers.game, &servers.time}) {
        std::string port;
        if (std::getline(ports, port, ',')) *address = text.substr(0, colon + 1) + port;
    }
    if (servers.time.empty()) throw std::invalid_argument("--servers-at HOST:WEB,GAME,TIME, not " + text);
    return servers;
}

}  // namespace

Options Options::Read(int count, char** words) {
    Options options;
    std::optional<bool> servers;
    std::optional<Vuderaz::Platform::LocalServers> known;
    std::string authority, proof;
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        const auto value = [&] {
            if (i + 1 == count) throw std::invalid_argument(Help());
            return Engine::Words(words[++i]);
        };
        if (name == "--help") {
            options.wantsHelp = true;
        } else if (name == "--drive") {
            options.drive = true;
        } else if (name == "--developer") {
            options.developer = true;
        } else if (name == "--frames") {
            const std::string wanted = value().Rest(0);
            if (wanted != "show" && wanted != "record") throw std::invalid_argument(Help());
            options.showFrames = true;
            options.recordFrames = wanted == "record";
        } else if (name == "--window") {
            options.window = true;
        } else if (name == "--scene") {
            options.scene = value().Rest(0);
        } else if (name == "--level") {
            options.level = value().Rest(0);
        } else if (name == "--editor") {
            const bool hasLevel = i + 1 < count && std::string_view(words[i + 1]).substr(0, 2) != "--";
            options.editor = hasLevel ? words[++i] : "";
        } else if (name == "--size") {
            options.size = value().Size(0);
        } else if (name == "--seed") {
            options.seed = value().Int(0);
        } else if (name == "--store") {
            options.store = value().Rest(0);
        } else if (name == "--environment") {
            options.environment = value().Rest(0);
        } else if (name == "--link") {
            options.link = value().Rest(0);
        } else if (name == "--servers") {
            const std::string wanted = value().Rest(0);
            servers = wanted != "off";
            if (wanted != "on" && wanted != "off") options.serverMemory = wanted;
        } else if (name == "--servers-at") {
            servers = true;
            known = ReadServers(value().Rest(0));
        } else if (name == "--authority") {
            authority = value().Rest(0);
        } else if (name == "--proof") {
            proof = value().Rest(0);
        } else if (name == "--content") {
            options.content.emplace_back(value().Rest(0));
        } else {
            throw std::invalid_argument(Help());
        }
    }
    if (options.store.empty() && !options.drive) {
        options.store = Engine::Files::UsualFolder();
        // Whoever throws the game's files away still finds their account again.
        if (options.serverMemory.empty()) options.serverMemory = options.store.string() + "-servers";
    }
    options.servers = servers.value_or(!options.drive);
    if (known) {
        if (authority.empty()) throw std::invalid_argument("--servers-at also needs --authority FILE");
        known->authority = authority;
        known->proof = proof;
        options.knownServers = known;
    }
    options.levels =
        (options.content.empty() ? std::filesystem::path(LOOPRIDE_CONTENT) : options.content.front()) /
        "Levels";
    // Its panels stand on both sides of the board.
    if (options.editor && !options.size) options.size = Engine::Vec2{1600, 1000};
    // What is read as it was written, such as a level out of the editor, wins over what the build made.
    options.content.emplace_back(LOOPRIDE_CONTENT);
    options.content.emplace_back(LOOPRIDE_BUILT_CONTENT);
    return options;
}
