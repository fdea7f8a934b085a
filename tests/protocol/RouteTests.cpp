#include <gtest/gtest.h>

#include <type_traits>

#include "protocol/match3.pb.h"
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
