#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "platform/local/ServerLauncher.h"

// What the command line says.
struct Options {
    std::string scene = "Title";
    // Played at once, if one is given: its number, or a file.
    std::string level;
    // The level editor, with that level or the one edited last.
    std::optional<std::string> editor;
    // Commands from the standard input play, and nobody sees it unless a window is asked for.
    bool drive = false;
    bool window = false;
    // Whether switches in the player's store that are for developers count. Driven games are theirs.
    bool developer = false;
    // Whether developers see how long each frame takes, and whether all of it is kept in files as well.
    bool showFrames = false, recordFrames = false;
    // Servers on this machine start and end with the game.
    bool servers = false;
    // Where they remember their players. Games that name the same folder share one; without any it lies among
    // the game's own files.
    std::filesystem::path serverMemory;
    // Others that run already, and are neither started nor ended.
    std::optional<Vuderaz::Platform::LocalServers> knownServers;
    // Whose players and files the game takes. In all but that of real players, developers sign in as they
    // like.
    std::string environment = "Prod";
    // An address that another player sent.
    std::string link;
    // Of the screen.
    std::optional<Engine::Vec2> size;
    std::optional<std::uint64_t> seed;
    // Where the game remembers its player. Without it a driven game begins as a new player's, and leaves
    // nothing behind.
    std::filesystem::path store;
    // Where the game's files lie. Earlier folders win.
    std::vector<std::filesystem::path> content;
    // Where the editor keeps its levels.
    std::filesystem::path levels;

    // Ends the program for whoever asks for help, or says what can't be understood.
    static Options Read(int count, char** words);
};
