/*
 * Plays two levels, an attack and two building stages against a GameServer while two chosen
 * requests lose their connection, then compares the player on the server with the game's own
 * counts. TenaciousGame sends its requests through Heard, which reconnects after a cut and returns
 * nothing. Connect then authenticates, repeats what is queued, starts up and settles a win that
 * the server may not have counted. As Connect itself uses Heard, the two call each other
 * recursively, and the innermost Connect that gets through does the work for the outer ones.
 */
#include <functional>

#include "protocol/attack.pb.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/state.pb.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

// Plays as the game does: it pays when it hears an answer, tells totals, and goes on after losses. One of its
// requests meets with a connection that breaks.
class TenaciousGame {
public:
    TenaciousGame(GameServer& server, const Rules::Parks& parks) : parks(parks), server(server) { Connect(); }

    void PlayLevel() {
        while (!isPlaying) {
            protos::Match3StartRequest request;
            request.set_bet(1);
            // A cut leaves isPlaying false, so the start is asked for again. The 50 tickets come
            // off once, when an answer is heard.
            if (!Heard(Match3Routes::Start, request)) continue;
            tickets -= 50;
            isPlaying = true;
            TellTotals();
        }
        // What it brings lies on the device before anybody hears of it.
        tickets += 12;
        coins += 1000;
        hasWon = true;
        // After a cut, the Connect inside Heard has counted this win already. Counting it here as
        // well would raise the level twice.
        if (Heard(Match3Routes::Finish, TestGame::End(protos::MATCH3_WIN))) CountWin();
        TellTotals();
    }

    void Attack() {
        if (!isAttackFull) return;
        Queue([this] {
            const bool isAnswered = Heard(AttackRoutes::Attack, {}, queuedAs).has_value();
            // Attempts that were cut add nothing, so the sum tells how many attacks were answered
            // and not how many were sent.
            attacksPaid += isAnswered ? 1 : 0;
            return isAnswered;
        });
        TellTotals();
    }

    void Build() {
        // Paid outside the queued function, as that may run several times. stages++ passes the
        // stage reached so far: 0 for the first call, 1 for the second.
        coins -= Rules::CostOf(parks.SectionAt({0, 0})->sectionItems[0], {stages++, true});
        Queue([this] { return Heard(StateRoutes::UpgradeSectionItem, {}, queuedAs).has_value(); });
        TellTotals();
    }

    int tickets = 7000, coins = 9000;
    int attacksPaid = 0, stages = 0;

private:
    // Returns the decoded answer, or nothing after a cut. Anything else, such as an error, fails
    // the test. When it returns nothing, Connect has run, so the queue may be empty and the win
    // counted: callers have to look at their state again.
    template <class Request, class Response>
    std::optional<Response> Heard(const Route<Request, Response>& route, const Request& request = {},
                                  std::uint32_t queued = 0) {
        const TestGame::Said said =
            game->Send(std::string(route.GetMetagameRoute()), Protocol::Encode(request), queued);
        Response response;
        if (said.what == "answer" && Protocol::Decode(said.body, response)) return response;
        EXPECT_EQ(said.what, "cut");
        Connect();
        return {};
    }
    // Comes again until it was answered, over however many connections that takes.
    void Queue(std::function<bool()> send) {
        // Raised once for each queued request and not for its repetitions, so the server can
        // recognise one that it has carried out already.
        ++queuedAs;
        queued = std::move(send);
        SendQueued();
    }
    void SendQueued() {
        while (queued) {
            // A copy, because send may reconnect, and the SendQueued inside that Connect sets
            // queued to nullptr while this function is still running. The loop then ends although
            // its own send returned false.
            const std::function<bool()> send = queued;
            if (send()) queued = nullptr;
        }
    }
    void TellTotals() {
        protos::Currency totals;
        totals.set_tickets(tickets);
        totals.set_coins(coins);
        while (!Heard(CurrencyRoutes::SetCurrencies, totals)) {
        }
    }

    // What is queued goes first, then totals, then it hears where it stands.
    void Connect() {
        game = std::make_unique<TestGame>(server, "ann");
        // Here and below, returning after a failed Heard leaves nothing undone, as the Connect
        // within it has gone through all the steps.
        if (!Heard(AuthenticationRoutes::Authenticate, game->Credentials())) return;
        SendQueued();
        const auto start = Heard(StartupRoutes::Start);
        if (!start) return;
        const protos::StartupResponse::PlayerData& data = start->player_data();
        isAttackFull = data.state().bins().is_attack_full();
        const bool isOpen = data.match3().status() == protos::MATCH3_STATE_PLAYING;
        // The server still stands at the level that was won, so the win hasn't arrived. If it
        // stands further on, only the answer was lost, and the win is just counted.
        if (hasWon && data.state().match_level() == level) {
            // The server has closed it, as it heard nothing but its start.
            protos::Match3StartRequest again;
            // The game took off the 50 tickets when it first heard that the level had started.
            again.set_is_paid(true);
            if (!isOpen && !Heard(Match3Routes::Start, again)) return;
            if (!Heard(Match3Routes::Finish, TestGame::End(protos::MATCH3_WIN))) return;
        }
        if (hasWon) CountWin();
    }
    void CountWin() {
        ++level;
        hasWon = isPlaying = false;
    }

    const Rules::Parks& parks;
    GameServer& server;
    std::unique_ptr<TestGame> game;
    int level = 1;
    bool isPlaying = false, hasWon = false, isAttackFull = false;
    std::function<bool()> queued;
    std::uint32_t queuedAs = 0;
};

TEST_F(GameServerTest, NothingIsLostOrDoubledWhereverTheConnectionBreaks) {
    const std::string routes[] = {"authenticationHandler.authenticate",
                                  "startup.start",
                                  "match3.start",
                                  "match3.finish",
                                  "currencyCheats.setCurrencies",
                                  "attack.attack",
                                  "state.upgradeSectionItem"};
    constexpr Faults::Kind kinds[] = {Faults::Kind::CutBefore, Faults::Kind::CutAfter};
    int breaks = 0;
    // It breaks at two of them, each before the server hears it or before the game hears the answer.
    const auto play = [&](const std::map<std::string, Faults::Kind>& faults) {
        // Has to happen before the game is constructed, since its first Connect reads whether the
        // attack bin is full. The 9000 coins are those the game begins with.
        Change("ann", [&](GamePlayer& player) {
            player = server.World().players.Make({"t", "ann"});
            player.coins = 9000;
            player.attackBin = player.attackBinSize;
        });
        TenaciousGame game(server, Rules().parks);
        // Set after the first connection, so authentication and startup can break only when the
        // game reconnects.
        server.faults.next = faults;
        game.PlayLevel();
        game.Attack();
        game.Build();
        game.PlayLevel();
        game.Build();
        breaks += static_cast<int>(faults.size() - server.faults.next.size());
        server.faults.next.clear();
        const GamePlayer ann = Of("ann");
        EXPECT_EQ(ann.matchLevel, 3);
        EXPECT_FALSE(ann.isPlaying);
        EXPECT_EQ(ann.tickets, 7000 - 2 * 50 + 2 * 12);
        EXPECT_EQ(ann.tickets, game.tickets);
        EXPECT_EQ(ann.coins, game.coins);
        EXPECT_EQ(game.attacksPaid, 1);
        EXPECT_EQ(ann.attackBin, 0);
        EXPECT_EQ(ann.buildings[0].level, 2);
    };
    for (const std::string& first : routes) {
        for (const std::string& second : routes) {
            // Takes each pair once: 7 routes make 21 pairs, and two kinds for either fault make 84
            // plays.
            if (first >= second) continue;
            for (const Faults::Kind firstKind : kinds) {
                for (const Faults::Kind secondKind : kinds) {
                    SCOPED_TRACE(first + (firstKind == kinds[0] ? " unheard, " : " unanswered, ") + second +
                                 (secondKind == kinds[0] ? " unheard" : " unanswered"));
                    play({{first, firstKind}, {second, secondKind}});
                }
            }
        }
    }
    // 84 plays with two faults each would be 168. In the pair of authentication and startup
    // nothing breaks, as neither is sent again unless something else breaks first. That takes away
    // 4 * 2 and leaves 160.
    EXPECT_EQ(breaks, 4 * 2 * 20) << "all but the two that only a broken connection brings";
}

}  // namespace
}  // namespace Backend
