/*
 * Makes Options out of the command line in two steps. The loop takes the options in any order and
 * keeps in local variables what can't be judged yet. Afterwards the values that hang on each other
 * are settled: the store and the servers on --drive, the servers that run already on --authority,
 * the size and the check of the folders on --editor. What can't be used ends the program through
 * Refuse, so callers get options that fit together.
 */
#include "apps/loopride/Options.h"

#include <sstream>
#include <stdexcept>

#include "apps/command-line/CommandLine.h"
#include "engine/drive/Words.h"
#include "engine/storage/Files.h"

namespace {

// "127.0.0.1:8443,3250,12300"
Vuderaz::Platform::LocalServers ReadServers(CommandLine& line) {
    const std::string text = line.Value();
    const std::size_t colon = text.rfind(':');
    std::istringstream ports(colon == text.npos ? "" : text.substr(colon + 1));
    Vuderaz::Platform::LocalServers servers;
    for (std::string* address : {&servers.web, &servers.game, &servers.time}) {
        std::string port;
        if (std::getline(ports, port, ',')) *address = text.substr(0, colon + 1) + port;
    }
    // The time server is filled last, so it stays empty when there is no colon or fewer than three
    // ports.
    if (servers.time.empty()) line.Refuse("--servers-at HOST:WEB,GAME,TIME, not " + text);
    return servers;
}

Engine::Vec2 ReadSize(CommandLine& line) {
    try {
        return Engine::Words(line.Value()).Size(0);
    } catch (const std::invalid_argument& error) {
        // Refuse doesn't return, which is why no size has to be given back after it.
        line.Refuse(error.what());
    }
}

}  // namespace

Options Options::Read(int count, char** words) {
    // If the help can't be read, --help prints nothing, but the game still starts.
    CommandLine line(count, words, Engine::ReadWholeFile(LOOPRIDE_HELP).value_or(""));
    Options options;
    // Empty as long as no option speaks of servers, which is different from "off": the default
    // depends on --drive, and that may come later.
    std::optional<bool> servers;
    std::optional<Vuderaz::Platform::LocalServers> known;
    std::filesystem::path authority;
    while (!line.IsOver()) {
        if (line.Takes("--drive")) {
            options.drive = true;
        } else if (line.Takes("--developer")) {
            options.developer = true;
        } else if (line.Takes("--frames")) {
            const std::string wanted = line.Value();
            if (wanted != "show" && wanted != "record") line.Refuse("--frames show|record, not " + wanted);
            options.showFrames = true;
            options.recordFrames = wanted == "record";
        } else if (line.Takes("--window")) {
            options.window = true;
        } else if (line.Takes("--scene")) {
            options.scene = line.Value();
        } else if (line.Takes("--level")) {
            options.level = line.Value();
        } else if (line.Takes("--editor")) {
            options.editor = line.HasText() ? line.Text() : "";
        } else if (line.Takes("--size")) {
            options.size = ReadSize(line);
        } else if (line.Takes("--seed")) {
            options.seed = line.Number(0);
        } else if (line.Takes("--store")) {
            options.store = line.Value();
        } else if (line.Takes("--environment")) {
            options.environment = line.Value();
        } else if (line.Takes("--link")) {
            options.link = line.Value();
        } else if (line.Takes("--servers")) {
            const std::string wanted = line.Value();
            // Anything but "off" turns the servers on, and a word that is neither "on" nor "off"
            // is their folder too. A folder that is really called "on" has to be written "./on".
            servers = wanted != "off";
            if (wanted != "on" && wanted != "off") options.serverMemory = wanted;
        } else if (line.Takes("--servers-at")) {
            servers = true;
            known = ReadServers(line);
        } else if (line.Takes("--authority")) {
            authority = line.Value();
        } else if (line.Takes("--content")) {
            options.content.emplace_back(line.Value());
        } else {
            // Ends the program for a stray word or an unknown option. The loop relies on that,
            // since nothing has been read in this round.
            line.End();
        }
    }
    if (options.store.empty() && !options.drive) {
        // A driven game without --store keeps an empty path, which main takes as having no store.
        // For the others the servers' folder lies beside the store and not in it: "/data/game"
        // gives "/data/game-servers".
        options.store = Engine::Files::UsualFolder();
        // Whoever throws the game's files away still finds their account again.
        if (options.serverMemory.empty()) options.serverMemory = options.store.string() + "-servers";
    }
    options.servers = servers.value_or(!options.drive);
    if (known) {
        if (authority.empty()) line.Refuse("--servers-at also needs --authority FILE");
        if (!std::filesystem::is_regular_file(authority))
            line.Refuse("there is no file " + authority.string());
        known->authority = authority;
        // Other users of the machine could read it among these words, but not there.
        known->proof = Engine::ReadWholeFile(authority.parent_path() / "proof").value_or("");
        options.knownServers = known;
    }
    options.levels =
        (options.content.empty() ? std::filesystem::path(LOOPRIDE_CONTENT) : options.content.front()) /
        "Levels";
    // The editor makes its own.
    for (const std::filesystem::path& folder : options.content) {
        // The folders of the build are added only after this check, so it concerns those from the
        // command line alone.
        if (!options.editor && !std::filesystem::is_directory(folder))
            line.Refuse("there is no folder " + folder.string());
    }
    // Its panels stand on both sides of the board.
    if (options.editor && !options.size) options.size = Engine::Vec2{1600, 1000};
    // What is read as it was written, such as a level out of the editor, wins over what the build made.
    options.content.emplace_back(LOOPRIDE_CONTENT);
    options.content.emplace_back(LOOPRIDE_BUILT_CONTENT);
    return options;
}
