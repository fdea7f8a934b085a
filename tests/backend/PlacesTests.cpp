#include <gtest/gtest.h>

#include <boost/asio/ssl.hpp>

#include "backend/Listener.h"

namespace Backend {
namespace {

namespace asio = boost::asio;
using namespace std::chrono_literals;

// Somebody who has been silent for so long.
struct Visitor {
    Visitor(const std::shared_ptr<Places>& places, std::chrono::seconds silence)
        : guest(asio::ip::tcp::socket(io, asio::ip::tcp::v4()), context, nullptr) {
        guest.heardAt -= silence;
        guest.MoveTo(places);
    }
    bool IsThere() { return guest.next_layer().socket().is_open(); }

    asio::io_context io;
    asio::ssl::context context{asio::ssl::context::tls_server};
    Guest guest;
};

TEST(PlacesTest, WhoHasBeenSilentTheLongestGoes) {
    const auto places = std::make_shared<Places>(2);
    Visitor ann(places, 3s), ben(places, 5s), newcomer(places, 0s);
    EXPECT_TRUE(ann.IsThere());
    EXPECT_FALSE(ben.IsThere());
    EXPECT_TRUE(newcomer.IsThere());
}

TEST(PlacesTest, WhoIsStillBusyStaysAndTheNewcomerGoes) {
    const auto places = std::make_shared<Places>(2, 10s);
    Visitor ann(places, 3s), ben(places, 5s);
    EXPECT_FALSE(Visitor(places, 0s).IsThere());
    EXPECT_TRUE(ann.IsThere());
    EXPECT_TRUE(ben.IsThere());
    ben.guest.heardAt -= 6s;
    EXPECT_TRUE(Visitor(places, 0s).IsThere());
    EXPECT_FALSE(ben.IsThere()) << "his line has broken";
}

TEST(PlacesTest, WhatGamesDontNeedIsLent) {
    const auto games = std::make_shared<Places>(1, 10s), places = std::make_shared<Places>(1, 0s, games);
    Visitor ann(places, 3s), ben(places, 2s);
    EXPECT_TRUE(ann.IsThere());
    ben.guest.MoveTo(games);
    Visitor newcomer(places, 0s);
    EXPECT_FALSE(ann.IsThere());
    EXPECT_TRUE(ben.IsThere());
    EXPECT_TRUE(newcomer.IsThere());
}

}  // namespace
}  // namespace Backend
