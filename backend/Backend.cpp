#include "backend/Backend.h"

#include <unistd.h>

#include <array>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/signal_set.hpp>

#include "backend/services/CloudSave.h"
#include "backend/services/Collector.h"
#include "backend/services/Texts.h"
#include "backend/services/Time.h"

namespace Backend {
namespace {

namespace asio = boost::asio;

// Where no real server can ever be.
const std::string domain = "loopride.example";

std::string OnThisMachine(int port) { return "127.0.0.1:" + std::to_string(port); }

}  // namespace

Backend::Backend(const std::filesystem::path& folder)
    : database(folder / "backend.sqlite"),
      authority(folder),
      web(io, authority.Issue(domain),
          [this](const std::string& host, const Request& request) { return Take(host, request); }),
      time(io) {
    const auto add = [this](const std::string& name, auto service) -> auto& {
        auto& added = *service;
        services[name + '.' + domain] = std::move(service);
        return added;
    };
    const Authentication& players = add("authentication", std::make_unique<Authentication>(database));
    add("cloud-save", std::make_unique<CloudSave>(database, players));
    add("localization", std::make_unique<Texts>(folder / "texts"));
    add("time", std::make_unique<Time>());
    add("telemetry", std::make_unique<Collector>());
    add("remote-logging", std::make_unique<Collector>());
}

Engine::Json Backend::Address() const {
    return {{"web", OnThisMachine(web.Port())},
            {"time", OnThisMachine(time.Port())},
            {"authority", authority.Certificate().string()}};
}

Answer Backend::Take(const std::string& host, const Request& request) const {
    const auto service = services.find(host);
    return service == services.end() ? Answer::Error(404, "There is no such server here")
                                     : service->second->Take(request);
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
