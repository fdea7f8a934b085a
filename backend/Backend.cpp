#include "backend/Backend.h"

#include <unistd.h>

#include <array>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/signal_set.hpp>

namespace Backend {
namespace {

namespace asio = boost::asio;

std::string OnThisMachine(int port) { return "127.0.0.1:" + std::to_string(port); }

}  // namespace

Backend::Backend(const Settings& settings)
    : database(settings.folder / "backend.sqlite"),
      reception(database, settings),
      authority(settings.folder),
      web(io, authority.Issue("loopride.example"), reception, databaseThread),
      time(io) {}

Engine::Json Backend::Address() const {
    return {{"web", OnThisMachine(web.Port())},
            {"time", OnThisMachine(time.Port())},
            {"authority", authority.Certificate().string()}};
}

void Backend::Run(bool endsWithInput) {
    asio::signal_set signals(io, SIGINT, SIGTERM);
    signals.async_wait([this](auto, int) { io.stop(); });
    std::array<char, 1> nothing;
    asio::posix::stream_descriptor game(io);
    if (endsWithInput) {
        game.assign(::dup(STDIN_FILENO));
        game.async_read_some(asio::buffer(nothing), [this](auto, std::size_t) { io.stop(); });
    }
    io.run();
}

}  // namespace Backend
