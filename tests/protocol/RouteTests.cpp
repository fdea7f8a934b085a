#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <type_traits>

#include "protocol/match3.pb.h"
#include "protocol/routes/AllRoutes.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/RaidHooks.h"

using namespace Rivoze::Server::Routes;

namespace {

// A call as the game makes it: the route decides on both messages.
template <class Request, class Response>
Response Call(const Route<Request, Response>& route, const std::type_identity_t<Request>& request);

template <class Message>
constexpr bool finishTakes = requires(const Message& message) {
    { Call(Match3Routes::Finish, message) } -> std::same_as<protos::Match3FinishResponse>;
};
static_assert(finishTakes<protos::Match3FinishRequest>);
static_assert(!finishTakes<protos::Match3StartRequest>);

}  // namespace

TEST(Routes, HaveTheNamesThatTheServerKnows) {
    EXPECT_EQ(Match3Routes::Finish.GetMetagameRoute(), "match3.finish");
    EXPECT_EQ(CurrencyRoutes::SetCurrencies.GetMetagameRoute(), "currencyCheats.setCurrencies");
    EXPECT_EQ(RaidHooks::RaidNotify.GetMetagameRoute(), "hooks.raid.notify");
}

TEST(Routes, ReportAnUnknownArcadeCoinAsCoins) {
    EXPECT_EQ(ArcadeRoutes::AwardTypeFromCoinType(1), protos::AWARD_ARCADE_TOKENS);
    EXPECT_EQ(ArcadeRoutes::AwardTypeFromCoinType(9), protos::AWARD_TORNADOES);
    for (const int unknown : {0, 10, -1}) {
        EXPECT_EQ(ArcadeRoutes::AwardTypeFromCoinType(unknown), protos::AWARD_COINS) << unknown;
    }
}

// A new one is forgotten easily.
TEST(Routes, AreAllKnownByTheirNames) {
    std::set<std::string> written;
    for (const auto& file : std::filesystem::directory_iterator(LOOPRIDE_SOURCE "/protocol/routes")) {
        if (file.path().extension() != ".h") continue;
        std::ifstream in(file.path());
        const std::string text((std::istreambuf_iterator<char>(in)), {});
        static const std::regex route(R"rx(constexpr (?:Claim)?Route<[^>]*>\s+\w+\{\s*"([^"]+)"\})rx");
        for (std::sregex_iterator at(text.begin(), text.end(), route), end; at != end; ++at)
            written.insert((*at)[1]);
    }
    std::set<std::string> known;
    for (const KnownRoute& one : AllRoutes()) known.emplace(one.route.GetMetagameRoute());
    EXPECT_GT(written.size(), 100u);
    EXPECT_EQ(known, written);
    EXPECT_EQ(FindRoute("match3.finish")->newAnswer()->GetTypeName(), "protos.Match3FinishResponse");
    EXPECT_EQ(FindRoute("match3.dance"), nullptr);
}
