/*
 * Checks who keeps a place when a Places is full, with real connections over loopback. Each
 * Visitor connects, has its heardAt set back to feign silence and moves into the Places, which may
 * then close somebody's socket, the newcomer's included. IsThere reads the outcome from the
 * server's side of the connection. The order in which visitors are made is therefore part of each
 * test.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ssl.hpp>
#include <deque>

#include "backend/Listener.h"

namespace Backend {
namespace {

namespace asio = boost::asio;
using namespace std::chrono_literals;

using asio::ip::tcp;

// Somebody who has been silent for so long.
struct Visitor {
    Visitor(const std::shared_ptr<Places>& places, std::chrono::seconds silence,
            const char* from = "127.0.0.1")
        : guest(Call(from), context, nullptr) {
        // Must come before MoveTo, which decides at once who goes.
        guest.heardAt -= silence;
        guest.MoveTo(places);
    }
    bool IsThere() { return guest.next_layer().socket().is_open(); }

    // The order of these members matters: guest is made last, by Call, which needs io and game,
    // and is destroyed first.
    asio::io_context io;
    asio::ssl::context context{asio::ssl::context::tls_server};
    tcp::socket game{io, tcp::v4()};
    Guest guest;

private:
    tcp::socket Call(const char* from) {
        // Port 0 lets the system pick a free one. Connecting before accepting doesn't block, as
        // the listening socket queues the connection. Binding game first sets the address the
        // server sees, and the system must take all of 127.x.x.x as its own, as Linux does.
        tcp::acceptor door(io, {asio::ip::address_v4::loopback(), 0});
        game.bind({asio::ip::make_address(from), 0});
        game.connect(door.local_endpoint());
        return door.accept();
    }
};

TEST(PlacesTest, WhoHasBeenSilentTheLongestGoes) {
    const auto places = std::make_shared<Places>(2);
    Visitor ann(places, 3s), ben(places, 5s), newcomer(places, 0s);
    EXPECT_TRUE(ann.IsThere());
    EXPECT_FALSE(ben.IsThere());
    EXPECT_TRUE(newcomer.IsThere());
}

TEST(PlacesTest, WhoIsStillBusyStaysAndTheNewcomerGoes) {
    // Silences of 3 and 5 seconds are below the 10 given here, so both count as busy.
    const auto places = std::make_shared<Places>(2, 10s);
    Visitor ann(places, 3s), ben(places, 5s);
    EXPECT_FALSE(Visitor(places, 0s).IsThere());
    EXPECT_TRUE(ann.IsThere());
    EXPECT_TRUE(ben.IsThere());
    // Now 11 seconds silent, over the limit of 10.
    ben.guest.heardAt -= 6s;
    EXPECT_TRUE(Visitor(places, 0s).IsThere());
    EXPECT_FALSE(ben.IsThere()) << "his line has broken";
}

TEST(PlacesTest, NobodyKeepsOthersOutFromOneAddress) {
    const auto places = std::make_shared<Places>(8, 10s);
    // A deque builds its visitors in place and leaves them there; a vector would have to move
    // them, which an io_context forbids.
    std::deque<Visitor> school, crowd, newcomers;
    for (int i = 0; i < 2; ++i) school.emplace_back(places, 3s, "127.0.0.2");
    for (int i = 0; i < 6; ++i) crowd.emplace_back(places, 1s, "127.0.0.3");
    EXPECT_FALSE(Visitor(places, 0s, "127.0.0.3").IsThere());
    // A quarter of 8 places is 2, and the crowd holds 6. Each newcomer takes one of its places, 6
    // down to 2, though the school has been silent longer.
    for (const char* from : {"127.0.0.4", "127.0.0.5", "127.0.0.6", "127.0.0.7"})
        EXPECT_TRUE(newcomers.emplace_back(places, 0s, from).IsThere());
    EXPECT_FALSE(Visitor(places, 0s, "127.0.0.8").IsThere()) << "everybody holds a quarter at most";
    EXPECT_EQ(std::ranges::count_if(school, &Visitor::IsThere), 2);
    EXPECT_EQ(std::ranges::count_if(crowd, &Visitor::IsThere), 2);
    EXPECT_TRUE(crowd.front().IsThere()) << "whoever came first";
    EXPECT_EQ(std::ranges::count_if(newcomers, &Visitor::IsThere), 4);
}

TEST(PlacesTest, WhoComesAgainAndAgainSendsNobodyElseAway) {
    const auto places = std::make_shared<Places>(4);
    Visitor ann(places, 3s, "127.0.0.2");
    std::deque<Visitor> hurry;
    // Ann has been silent the longest, but the other address holds more than its quarter, 1 of 4,
    // so its own visitors pay for the rush.
    for (int i = 0; i < 10; ++i) hurry.emplace_back(places, 0s, "127.0.0.3");
    EXPECT_TRUE(ann.IsThere()) << "her answer takes a while";
}

TEST(PlacesTest, WhoStillTakesInAnAnswerIsntSilent) {
    const auto places = std::make_shared<Places>(2);
    Visitor ann(places, 5s), ben(places, 3s);
    ann.game.send(asio::buffer("plain"));
    const std::string answer(1'000, 'x');
    const auto listen = [&]() -> asio::awaitable<void> {
        co_await ann.guest.Greet(true);
        // Set back again after Greet, so that nothing but Write can make ann count as heard.
        ann.guest.heardAt -= 5s;
        co_await ann.guest.Write(asio::buffer(answer));
    };
    asio::co_spawn(ann.io, listen, asio::detached);
    ann.io.run();
    EXPECT_TRUE(Visitor(places, 0s).IsThere());
    EXPECT_TRUE(ann.IsThere());
    EXPECT_FALSE(ben.IsThere());
}

TEST(PlacesTest, WhatGamesDontNeedIsLent) {
    const auto games = std::make_shared<Places>(1, 10s), places = std::make_shared<Places>(1, 0s, games);
    Visitor ann(places, 3s), ben(places, 2s);
    EXPECT_TRUE(ann.IsThere());
    // Until now ben sat in the place lent by games. Once he takes it as a game nothing is left to
    // lend, so the newcomer gets ann's.
    ben.guest.MoveTo(games);
    Visitor newcomer(places, 0s);
    EXPECT_FALSE(ann.IsThere());
    EXPECT_TRUE(ben.IsThere());
    EXPECT_TRUE(newcomer.IsThere());
}

}  // namespace
}  // namespace Backend
