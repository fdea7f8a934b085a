#include "backend/Backend.h"

#include <unistd.h>

#include <array>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/signal_set.hpp>

#include "engine/storage/Content.h"

namespace Backend {
namespace {

namespace asio = boost::asio;

const std::string domain = "loopride.example";

std::string OnThisMachine(int port) { return "127.0.0.1:" + std::to_string(port); }

Rules::Rulebook ReadRules(const std::filesystem::path& folder) {
    const Engine::Content content({folder});
    return {};
}

}  // namespace

Backend::Backend(const Settings& settings)
    : database(settings.folder / "backend.sqlite"),
      reception(database, settings),
      rules(ReadRules(settings.content)),
      game(database, rules, settings.isForDevelopers),
      authority(settings.folder),
      web(io, authority.Issue(domain), reception, databaseThread),
      time(io),
      gameLines(io, authority.Issue(domain), game, database, databaseThread) {}

Engine::Json Backend::Address() const {
    return {{"web", OnThisMachine(web.Port())},
            {"time", OnThisMachine(time.Port())},
            {"game", OnThisMachine(gameLines.Port())},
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
