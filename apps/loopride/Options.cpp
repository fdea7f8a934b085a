#include "apps/loopride/Options.h"

#include <stdexcept>

#include "engine/drive/Words.h"
#include "engine/storage/Files.h"

const char* const Options::help =
    "loopride [--scene NAME | --level NAME|FILE | --editor [LEVEL]] [--size WIDTHxHEIGHT] [--seed NUMBER]\n"
    "         [--store DIR] [--content DIR] [--servers on|off|DIR] [--link ADDRESS] [--developer]\n"
    "         [--environment E] [--frames show|record] [--drive [--window]]\n"
    "  --scene NAME     begin there\n"
    "  --level N|FILE   play that level\n"
    "  --editor [LEVEL] make levels; they are kept among the game's own, or in the first folder given by "
    "--content\n"
    "  --size W x H     of the screen; a window is as large as the display allows\n"
    "  --seed NUMBER    let chance be the same each time\n"
    "  --store DIR      remember the player there instead of in the user's own folder\n"
    "  --content DIR    look for the game's files there first\n"
    "  --servers on|off with servers on this machine, which give the player an account; driven games do "
    "without\n"
    "                   unless they are asked for\n"
    "  --servers DIR    the same, and they remember all players there: games that name the same folder meet\n"
    "  --link ADDRESS   come by a link that another player sent; a game that runs takes it\n"
    "  --developer      F1 opens a page on which everything can be changed; also heeds what only developers\n"
    "                   switch on in the store, such as EnableMatch3AutoPlay\n"
    "  --environment E  play in another one, such as Dev, with an account of its own; any e-mail "
    "address\n"
    "                   signs in there\n"
    "  --frames WAY     show how long each frame takes, and where that time goes; or show it and record it "
    "in\n"
    "                   the folder \"frames\", beside the player's files\n"
    "  --drive          play by commands: one a line of the standard input, each answered by a line of JSON\n"
    "  --window         and watch it\n";

Options Options::Read(int count, char** words) {
    Options options;
    std::optional<bool> servers;
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        const auto value = [&] {
            if (i + 1 == count) throw std::invalid_argument(help);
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
            if (wanted != "show" && wanted != "record") throw std::invalid_argument(help);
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
        } else if (name == "--content") {
            options.content.emplace_back(value().Rest(0));
        } else {
            throw std::invalid_argument(help);
        }
    }
    if (options.store.empty() && !options.drive) {
        options.store = Engine::Files::UsualFolder();
        // Whoever throws the game's files away still finds their account again.
        if (options.serverMemory.empty()) options.serverMemory = options.store.string() + "-servers";
    }
    options.servers = servers.value_or(!options.drive);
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
