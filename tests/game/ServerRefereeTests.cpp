#include "game/server/ServerReferee.h"

#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/server/ServerWrapper.h"
#include "game/server/TicketShop.h"
#include "game/state/GlobalManager.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

using Vuderaz::Platform::MetagameServerError;

// The game plays with a server whose answers the test writes.
class ServerRefereeTest : public testing::Test {
protected:
    struct Request {
        std::string route, bytes;
        ServerWrapper::Answered answer;
    };

    ServerRefereeTest() {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        ServerWrapper::ConnectThrough(
            [this](std::string_view route, const std::string& bytes, ServerWrapper::Answered answer) {
                requests.push_back({std::string(route), bytes, std::move(answer)});
            });
    }
    ~ServerRefereeTest() override { ServerWrapper::ConnectThrough(nullptr); }

    static Referee& Appointed() {
        Referee::Appoint(std::make_unique<ServerReferee>());
        return Referee::Instance();
    }

    template <class Message>
    Message Sent(std::size_t place = 0) const {
        Message message;
        EXPECT_TRUE(Protocol::Decode(requests.at(place).bytes, message));
        return message;
    }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
    PlayerData& player = GlobalManager::Instance().playerData;
    Referee& referee = Appointed();
    std::vector<Request> requests;
};

TEST_F(ServerRefereeTest, ALevelBeginsWhenTheServerAgrees) {
    const auto opening = referee.StartLevel(4);
    EXPECT_EQ(requests.at(0).route, "match3.start");
    EXPECT_EQ(Sent<protos::Match3StartRequest>().bet(), 4);
    EXPECT_FALSE(opening.IsDone());
    requests[0].answer(std::string());
    ASSERT_TRUE(opening.IsDone());
    EXPECT_TRUE(opening.Get());
}

TEST_F(ServerRefereeTest, NobodyWaitsForAnAnswerThatWillNotCome) {
    const auto refused = referee.StartLevel(1);
    requests.at(0).answer(Engine::MakeError<MetagameServerError>("NUR-400", "no"));
    requests.clear();
    ASSERT_TRUE(refused.IsDone());
    EXPECT_FALSE(refused.Get());

    const auto lost = referee.FinishLevel({});
    EXPECT_FALSE(lost.IsDone());
    requests.clear();
    EXPECT_TRUE(lost.IsDone()) << "the connection has let go of the call";

    ServerWrapper::ConnectThrough(nullptr);
    const auto dropped = referee.StartLevel(1);
    ASSERT_TRUE(dropped.IsDone());
    EXPECT_FALSE(dropped.Get());
}

TEST_F(ServerRefereeTest, AWinCountsOnceTheServerKnowsIt) {
    player.matchLevel.Set(41);
    LevelResult result{.isWon = true, .bet = 2, .pieces = {40, 35, 15, 0}};
    result.firedPowerUps.rockets = 4;
    referee.SecureWin(result);
    const auto ending = referee.FinishLevel(result);
    const auto sent = Sent<protos::Match3FinishRequest>();
    EXPECT_EQ(sent.status(), protos::MATCH3_WIN);
    EXPECT_EQ(sent.bins().shield_amount(), 40) << "the server multiplies";
    EXPECT_EQ(sent.used_power_ups().rocket(), 4);
    EXPECT_TRUE(player.match3SuccessRequested.Get()) << "the next start would send it again";
    EXPECT_EQ(player.matchLevel.Get(), 41);
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 0) << "the server fills the bins";

    protos::Match3FinishResponse response;
    response.set_new_coins(7);
    requests[0].answer(Protocol::Encode(response));
    EXPECT_TRUE(ending.IsDone());
    EXPECT_FALSE(player.match3SuccessRequested.Get());
    EXPECT_EQ(player.matchLevel.Get(), 42);
    EXPECT_EQ(player.serverMatch3Finish.Get().response->new_coins(), 7);
}

TEST_F(ServerRefereeTest, ALevelOfTheLastRunEndsAsItStood) {
    for (const bool wasWon : {true, false}) {
        requests.clear();
        player.match3SuccessRequested.Set(wasWon);
        referee.FinishLastRunsLevel();
        const auto sent = Sent<protos::Match3FinishRequest>();
        EXPECT_EQ(sent.status(), wasWon ? protos::MATCH3_WIN : protos::MATCH3_LOSE);
        EXPECT_TRUE(sent.has_bins() && sent.has_used_power_ups()) << "both must stand there, if empty";
    }
}

TEST_F(ServerRefereeTest, WhatIsBoughtIsGivenPaidAndTold) {
    const struct {
        protos::AwardType goods;
        int price;
        std::function<int()> owned;
    } packs[] = {
        {protos::AWARD_DARTS, 2000, [&] { return player.darts.Get() - 3; }},
        {protos::AWARD_MALLETS, 4000, [&] { return player.mallets.Get() - 3; }},
        {protos::AWARD_PRE_LEVEL_BOMBS, 1500,
         [&] { return player.powerUpData.GetPowerUpBalance(PreLevelPowerUpType::Bomb); }},
    };
    for (const auto& [goods, price, owned] : packs) {
        player.tickets.Set(price - 1);
        const Engine::Result<> tooDear = TicketShop::BuyPack(goods);
        ASSERT_TRUE(Engine::ErrorAs<TooFewTickets>(tooDear.error())) << goods;
        EXPECT_EQ(Engine::ErrorAs<TooFewTickets>(tooDear.error())->missing, 1);
        EXPECT_EQ(owned(), 0);
        EXPECT_EQ(player.tickets.Get(), price - 1);

        player.tickets.Set(price + 5);
        EXPECT_TRUE(TicketShop::BuyPack(goods)) << goods;
        EXPECT_EQ(owned(), 3);
        EXPECT_EQ(player.tickets.Get(), 5);
    }
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_EQ(Sent<protos::BuyItemRequest>(1).item(), protos::INVENTORY_MALLET);
    EXPECT_EQ(requests[2].route, "preLevelPowerUp.buy");
    EXPECT_EQ(Sent<protos::BuyPreLevelPowerUpRequest>(2).type(), protos::PreLevelPowerUpType_BOMB);

    player.tickets.Set(1000);
    EXPECT_TRUE(TicketShop::BuyMoreMoves());
    EXPECT_EQ(player.tickets.Get(), 940);
    EXPECT_EQ(player.continueCount.Get(), 1) << "the next time costs more";
    EXPECT_EQ(requests.back().route, "match3.buyMoreMoves");
}

}  // namespace
}  // namespace Game
