#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <memory>

#include "backend/Service.h"
#include "backend/game/GameServer.h"
#include "engine/storage/Content.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/currency.pb.h"
#include "protocol/error.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/StartupRoutes.h"
#include "tests/support/SwiftDatabase.h"

namespace Backend {

using namespace Rivoze::Server::Routes;

// What a level brought.
struct Pieces {
    int shields = 0, attack = 0, raid = 0;
};

// A game that is connected to the server, without a network in between. It remembers all that it was told.
class TestGame : public GameLine {
public:
    struct Said {
        std::string what;  // "answer", "error", "kick", "cut", or the name of a push
        std::string body;
    };

    TestGame(GameServer& server, std::string id, std::string device = "device")
        : server(server),
          id(std::move(id)) {
        guest.device = std::move(device);
    }
    ~TestGame() override { server.Leave(guest); }

    void Answer(std::uint32_t, std::string message) override {
        said.push_back({"answer", std::move(message)});
    }
    void Refuse(std::uint32_t, std::string error) override { said.push_back({"error", std::move(error)}); }
    void Push(const std::string& hook, std::string message) override {
        said.push_back({hook, std::move(message)});
    }
    void Kick() override { said.push_back({"kick", ""}); }
    void Cut() override { said.push_back({"cut", ""}); }
    void Pause(std::chrono::milliseconds) override { said.push_back({"pause", ""}); }

    // What it hears first, which is the answer unless something is wrong. The rest waits in `said`.
    Said Send(const std::string& route, const std::string& body, std::uint32_t queuedAs = 0) {
        const std::size_t before = said.size();
        server.Take(guest, {queuedAs, "metagame." + route, body, queuedAs > 0});
        if (said.size() == before) return {};
        const Said first = said[before];
        said.erase(said.begin() + static_cast<std::ptrdiff_t>(before));
        return first;
    }
    template <class Request, class Response>
    Response Ask(const Route<Request, Response>& route, const Request& request = {},
                 std::uint32_t queuedAs = 0) {
        const Said heard =
            Send(std::string(route.GetMetagameRoute()), Protocol::Encode(request, guest.format), queuedAs);
        Response response;
        EXPECT_EQ(heard.what, "answer") << route.GetMetagameRoute() << ": " << ErrorIn(heard);
        EXPECT_TRUE(Protocol::Decode(heard.body, response, guest.format));
        return response;
    }
    // "NUR-400 error: refused", or nothing when it was answered.
    template <class Request, class Response>
    std::string ErrorOf(const Route<Request, Response>& route, const Request& request = {}) {
        return ErrorIn(Send(std::string(route.GetMetagameRoute()), Protocol::Encode(request, guest.format)));
    }

    protos::AuthenticateArgs Credentials() const {
        protos::AuthenticateArgs arguments;
        arguments.set_id(id);
        arguments.set_security_token(id + "'s token");
        arguments.set_additional_args(R"({"TenantID":"t"})");
        return arguments;
    }
    protos::StartupResponse Start() {
        Ask(AuthenticationRoutes::Authenticate, Credentials());
        return Ask(StartupRoutes::Start);
    }
    void Leave() { server.Leave(guest); }
    void Update(const std::string& version) { guest.version = version; }
    void SpeakJson() { guest.format = Protocol::Format::Json; }
    void Tell(int tickets, int coins) {
        protos::Currency totals;
        totals.set_tickets(tickets);
        totals.set_coins(coins);
        Ask(CurrencyRoutes::SetCurrencies, totals);
    }
    void StartLevel(int bet = 1, bool isPaid = false) {
        protos::Match3StartRequest request;
        request.set_bet(bet);
        request.set_is_paid(isPaid);
        Ask(Match3Routes::Start, request);
    }
    static protos::Match3FinishRequest End(protos::Match3Result result, Pieces pieces = {}) {
        protos::Match3FinishRequest request;
        request.set_status(result);
        request.mutable_bins()->set_shield_amount(pieces.shields);
        request.mutable_bins()->set_attack_amount(pieces.attack);
        request.mutable_bins()->set_raid_amount(pieces.raid);
        request.mutable_used_power_ups();
        return request;
    }
    protos::Match3FinishResponse Win(Pieces pieces = {}) {
        return Ask(Match3Routes::Finish, End(protos::MATCH3_WIN, pieces));
    }

    std::deque<Said> said;

private:
    std::string ErrorIn(const Said& heard) const {
        protos::Error error;
        if (heard.what != "error" || !Protocol::Decode(heard.body, error, guest.format))
            return heard.what == "answer" ? "" : heard.what;
        return error.code() + ' ' + error.msg();
    }

    GameServer& server;
    std::string id;
    GameGuest guest{*this};
};

// The server with the game's own rules, and players who have an account.
class GameServerTest : public testing::Test {
protected:
    GameServerTest() {
        MakeTables(AllServices(), database);
        for (const char* id : {"ann", "ben"}) {
            database.Run("INSERT INTO accounts VALUES ('t', ?, ?, '', '', '')",
                         {id, DigestOf(id + std::string("'s token"))});
        }
        server.World().random.Seed(1);
    }

    // Changes a player behind the game's back.
    void Change(const std::string& id, const std::function<void(GamePlayer&)>& change) {
        GamePlayer player = Of(id);
        change(player);
        server.World().players.Save(player);
    }
    GamePlayer Of(const std::string& id) {
        return server.World().players.Find({"t", id}).value_or(GamePlayer());
    }
    std::pair<int, int> Balances(const std::string& id) { return {Of(id).tickets, Of(id).coins}; }

    static const Rules::Rulebook& Rules() {
        static const Rules::Rulebook rules = [] {
            const Engine::Content content({LOOPRIDE_SOURCE "/content"});
            return Rules::Rulebook();
        }();
        return rules;
    }

    Engine::Clock clock{Engine::Clock::Source::Hand};
    SwiftDatabase database;
    GameServer server{database, Rules(), {.isForDevelopers = true}};
};

}  // namespace Backend
