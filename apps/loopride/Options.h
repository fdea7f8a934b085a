#pragma once

#include <filesystem>
#include <string>
#include <vector>

// What the command line says.
struct Options {
    std::string scene = "Start";
    // Without a window the game runs as fast as it can, for so much of its time.
    bool headless = false;
    double seconds = 0;
    // Then its last picture goes there.
    std::filesystem::path shot;
    // Earlier folders win.
    std::vector<std::filesystem::path> content;
    // Where the player's own files are kept. Without a window a game begins anew, and leaves nothing behind.
    std::filesystem::path store;

    // Throws std::invalid_argument with what to tell the user.
    static Options Read(int count, char** words);
};
