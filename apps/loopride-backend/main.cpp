#include <sys/stat.h>

#include <exception>
#include <iostream>
#include <string_view>

#include "backend/Backend.h"
#include "engine/core/Clock.h"
#include "engine/storage/Files.h"

namespace {

constexpr const char* help =
    "loopride-backend [--store DIR] [--with-game]\n"
    "  --store DIR   remember everything there instead of beside the player's own files\n"
    "  --with-game   serve only the player who started this from the game: end when the standard input "
    "does,\n"
    "                and take back accounts that were lost here\n"
    "Tells on one line of the standard output where it can be reached.\n";

}  // namespace

int main(int count, char** words) {
    try {
        std::filesystem::path store = Engine::Files::UsualFolder() / "backend";
        bool isWithGame = false;
        for (int i = 1; i < count; ++i) {
            const std::string_view word = words[i];
            if (word == "--with-game") {
                isWithGame = true;
            } else if (word == "--store" && i + 1 < count) {
                store = words[++i];
            } else {
                std::cerr << help;
                return word == "--help" ? 0 : 1;
            }
        }
        // What lies there is the player's alone.
        ::umask(077);
        std::filesystem::create_directories(store);
        const Engine::Clock clock;
        Backend::Backend backend({.folder = store, .isForOnePlayer = isWithGame});
        std::cout << backend.Address().dump() << std::endl;
        backend.Run(isWithGame);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
