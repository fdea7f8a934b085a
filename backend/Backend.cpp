#include "backend/Backend.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/signal_set.hpp>
#include <iostream>
#include <nlohmann/json.hpp>

#include "backend/game/Orders.h"
#include "backend/live/LiveWorld.h"
#include "engine/core/Crypto.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"

namespace Backend {
namespace {

namespace asio = boost::asio;

const std::string domain = "loopride.example";

std::string OnThisMachine(int port) { return "127.0.0.1:" + std::to_string(port); }

// Whoever starts the servers hears of a fault in what they sell and pay.
Rules::Rulebook ReadRules(const std::vector<std::filesystem::path>& folders) {
    Live::Content::In(folders);
    const Engine::Content content(folders);
    return {};
}

// As many files as may be open, but for those that all others take.
std::size_t MostGames() {
    constexpr rlim_t others = Bounds::mostVisitors + Bounds::mostWithMore + Bounds::mostOwnFiles;
    rlimit files{};
    ::getrlimit(RLIMIT_NOFILE, &files);
    return std::max(files.rlim_cur, others + 100) - others;
}

// Games say something every two seconds. Whoever hasn't for so long has gone.
constexpr std::chrono::seconds longestSilence{10};

// One that a broken disk has garbled can't be told to any game.
bool IsSecret(const std::string& text) {
    const auto isPlain = [](unsigned char letter) { return letter > 0 && letter < 128; };
    return !text.empty() && std::ranges::all_of(text, isPlain);
}

std::string SecretIn(const std::filesystem::path& file) {
    if (const auto known = Engine::ReadWholeFile(file); known && IsSecret(*known)) return *known;
    const std::string secret = Engine::ToHex(Engine::SecretBytes(32));
    if (const Engine::Result<> written = Engine::WriteWholeFile(file, secret); !written)
        throw std::runtime_error(file.string() + ": " + Engine::Describe(written.error()));
    return secret;
}

// Games hear the first two with their servers' address.
Settings WithSecrets(Settings settings) {
    settings.proof = SecretIn(settings.folder / "proof");
    settings.reportsKey = SecretIn(settings.folder / "reports-key");
    settings.lotsKey = SecretIn(settings.folder / "lots-key");
    return settings;
}

}  // namespace

struct Backend::Ports {
    explicit Ports(const Engine::Json& address)
        : web(In(address, "web")),
          time(In(address, "time")),
          game(In(address, "game")) {}

    int web, time, game;

private:
    static int In(const Engine::Json& address, const char* server) {
        const std::string place = address.value(server, ":0");
        return std::atoi(place.substr(place.find(':') + 1).c_str());
    }
};

Backend::Backend(const Settings& settings, const std::string& address)
    : Backend(WithSecrets(settings), Ports(Engine::ParseJson(address))) {}

Backend::Backend(const Settings& settings, const Ports& ports)
    : proof(settings.proof),
      reportsKey(settings.reportsKey),
      isForDevelopers(settings.isForDevelopers),
      database(settings.folder / "backend.sqlite"),
      reception(database, settings),
      rules(ReadRules(settings.content)),
      game(database, rules, settings),
      authority(settings.folder),
      players(std::make_shared<Places>(MostGames(), longestSilence)),
      visitors(std::make_shared<Places>(Bounds::mostVisitors, std::chrono::seconds::zero(), players)),
      web(io, authority.Issue(domain), reception, game.faults, databaseThread, visitors, ports.web),
      time(io, ports.time),
      gameLines(io, authority.Issue(domain), game, database, databaseThread, visitors, players, ports.game) {}

Engine::Json Backend::Address() const {
    return {{"web", OnThisMachine(web.Port())},
            {"time", OnThisMachine(time.Port())},
            {"game", OnThisMachine(gameLines.Port())},
            {"authority", authority.Certificate().string()},
            {"proof", proof},
            {"reportsKey", reportsKey}};
}

void Backend::Run(bool endsWithInput) {
    asio::signal_set signals(io, SIGINT, SIGTERM);
    signals.async_wait([this](auto, int) { io.stop(); });
    if (endsWithInput) {
        input.assign(::dup(STDIN_FILENO));
        asio::co_spawn(io, ListenToGame(), asio::detached);
    }
    io.run();
}

asio::awaitable<void> Backend::ListenToGame() {
    constexpr std::size_t longestOrder = 1'000;
    std::string heard;
    boost::system::error_code hasGone;
    while (true) {
        const std::size_t size =
            co_await asio::async_read_until(input, asio::dynamic_buffer(heard, longestOrder), '\n',
                                            asio::redirect_error(asio::use_awaitable, hasGone));
        if (hasGone) co_return io.stop();
        const std::string order = heard.substr(0, size - 1);
        heard.erase(0, size);
        if (!isForDevelopers) continue;
        const std::string answer = co_await databaseThread.Do("", [&] { return Obey(game, order); });
        std::cout << answer << std::endl;
    }
}

}  // namespace Backend
