/*
 * Serves the game's backend from one folder, or stands by while another process does so. It asks
 * for the seat in that folder again and again; as long as another has it, it passes on that one's
 * address and watches whether its own game is still there. With the seat taken it starts the
 * backend, at the address of the last one if possible, announces where it is and runs.
 */
#include <poll.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <exception>
#include <iostream>
#include <optional>
#include <string>

#include "apps/command-line/CommandLine.h"
#include "backend/Backend.h"
#include "backend/Seat.h"
#include "engine/core/Clock.h"
#include "engine/storage/Files.h"

namespace {

constexpr const char* help =
    "loopride-backend [--store DIR] [--content DIR] [--with-game] [--developers]\n"
    "  --store DIR   remember everything there instead of among the player's own files\n"
    "  --content DIR look for prices and parks there first\n"
    "  --with-game   serve only the player who started this from the game: end when the standard input "
    "does,\n"
    "                and take back accounts that were lost here\n"
    "  --developers  answer also to what changes players, and let things go wrong on demand\n"
    "Tells on one line of the standard output where it can be reached. Others that remember the same are\n"
    "reached there, too, and take its place when it ends.\n";

// A moment later. False when the game has gone.
bool StandBy(bool isWithGame) {
    constexpr int moment = 50;
    // poll passes over a negative descriptor, so without a game this is just a pause of 50
    // milliseconds.
    pollfd game{isWithGame ? STDIN_FILENO : -1, POLLIN, 0};
    // Zero means that the time is up, less than zero that poll failed, as when a signal interrupts
    // it. Neither says that the game has gone.
    if (::poll(&game, 1, moment) <= 0) return true;
    std::array<char, 1000> order;
    // The end of the input also wakes poll, and shows as a read of zero bytes. Whatever else is
    // read is dropped, as there is no backend here yet to carry it out.
    if (::read(STDIN_FILENO, order.data(), order.size()) <= 0) return false;
    std::cout << R"({"error":"Another game's servers are at work: give them your orders"})" << std::endl;
    return true;
}

// Everybody who is connected takes a file, and a process that doesn't ask for more often has 1,024.
void OpenAsManyFilesAsMayBe() {
    rlimit files{};
    if (::getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    // A process may raise its own limit up to the hard one without special rights.
    files.rlim_cur = files.rlim_max;
    ::setrlimit(RLIMIT_NOFILE, &files);
}

}  // namespace

int main(int count, char** words) {
    try {
        Backend::Settings settings{.folder = Engine::Files::UsualFolder() / "backend",
                                   .pages = LOOPRIDE_PAGES};
        for (CommandLine line(count, words, help); !line.IsOver();) {
            if (line.Takes("--with-game")) {
                settings.isForOnePlayer = true;
            } else if (line.Takes("--developers")) {
                settings.isForDevelopers = true;
            } else if (line.Takes("--store")) {
                settings.folder = line.Value();
            } else if (line.Takes("--content")) {
                const std::string folder = line.Value();
                if (!std::filesystem::is_directory(folder)) line.Refuse("there is no folder " + folder);
                settings.content.emplace_back(folder);
            } else {
                // Refuses whatever no branch took, and ends the program: the index hasn't moved,
                // so the loop would otherwise meet the same word for ever.
                line.End();
            }
        }
        settings.content.emplace_back(LOOPRIDE_CONTENT);
        // What lies there is the player's alone.
        ::umask(077);
        OpenAsManyFilesAsMayBe();
        // Has to come after umask: a new folder then gets mode 0700, which is 0777 without 077.
        std::filesystem::create_directories(settings.folder);
        const Engine::Clock clock;
        // Made before the backend and therefore destroyed after it.
        const Backend::Seat seat(settings.folder);
        std::string told;
        while (!seat.Take()) {
            // Whoever takes the seat announces its address only after its backend has started, so
            // the address can be empty at first. It is asked for on each round until it is there,
            // and printed once.
            if (told.empty() && !(told = seat.Address()).empty()) std::cout << told << std::endl;
            if (!StandBy(settings.isForOnePlayer)) return 0;
        }
        std::optional<Backend::Backend> backend;
        try {
            // Games elsewhere look for these servers where the last ones were.
            backend.emplace(settings, told.empty() ? seat.Former() : told);
        } catch (const std::exception&) {
            // An address that has been printed is a promise to the reader, so failing to get it is
            // final. The former one was only a wish, and the backend may start elsewhere.
            if (!told.empty()) throw;
            // Others may have taken that place.
            backend.emplace(settings);
        }
        const std::string address = Engine::WriteJson(backend->Address());
        seat.Announce(address);
        if (told.empty()) std::cout << address << std::endl;
        backend->Run(settings.isForOnePlayer);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
