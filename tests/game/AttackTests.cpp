#include "game/attack/AttackCounter.h"
#include "game/attack/AttackReferee.h"
#include "game/state/GainBook.h"
#include "protocol/attack.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/AttackRoutes.h"
#include "tests/game/ServedGame.h"

namespace Game {
namespace {

using Rivoze::Server::Routes::AttackRoutes;

protos::OpponentInfo Opponent(const std::string& id, std::vector<int> levels, int park = 0) {
    protos::OpponentInfo opponent;
    opponent.mutable_public_profile()->set_player_id(id);
    opponent.mutable_public_profile()->set_name("Mia");
    opponent.mutable_park_state()->set_park_level(park);
    for (const int level : levels) {
        protos::Building& building = *opponent.mutable_park_state()->add_buildings();
        building.set_level(level);
        building.set_healthy(true);
    }
    return opponent;
}

// The server's side of the attack bin: 120 pieces of 100.
struct AttackTest : ServedGameTest {
    AttackTest() {
        Bins().set_attack_amount(120);
        Bins().set_attack_size(100);
        server.MockRoute(AttackRoutes::Attack, [this](const protos::AttackRequest& request) {
            struck.push_back(request.player_id() + std::to_string(request.building_id()));
            Bins().set_attack_amount(20);
            protos::AttackResponse response;
            response.set_reward(2300);
            response.set_new_attack_bin_amount(20);
            response.set_new_attack_bin_size(140);
            Bins().set_attack_size(140);
            return response;
        });
    }
    protos::Bins& Bins() { return *told.mutable_player_data()->mutable_state()->mutable_bins(); }
    void Reconnect() {
        server.isSilent = server.losesAnswers = false;
        HangUp();
        Settle();
    }

    AttackReferee& referee = AttackReferee::Instance();
    std::vector<std::string> struck;
};

TEST_F(AttackTest, ABlowFallsAndPaysOnceWhereverTheConnectionBreaks) {
    enum class Break { Nowhere, BeforeItIsHeard, BeforeItIsAnswered, Afterwards };
    for (const Break where :
         {Break::Nowhere, Break::BeforeItIsHeard, Break::BeforeItIsAnswered, Break::Afterwards}) {
        SCOPED_TRACE(static_cast<int>(where));
        Bins().set_attack_amount(120);
        Bins().set_attack_size(100);
        struck.clear();
        GlobalManager::Instance().rewardsManager.CollectDeltas();
        where == Break::Nowhere ? Begin() : Reconnect();
        ASSERT_TRUE(referee.IsDue());

        server.isSilent = where == Break::BeforeItIsHeard;
        server.losesAnswers = where == Break::BeforeItIsAnswered;
        const auto striking = referee.Strike({.playerId = "mia", .name = "Mia"}, 3);
        EXPECT_FALSE(referee.IsDue()) << "nobody strikes twice for one bin";
        Settle();
        if (where != Break::Nowhere) Reconnect();
        ASSERT_TRUE(striking.IsDone());
        EXPECT_EQ(striking.Get()->coinAward, 2300);
        EXPECT_EQ(struck, std::vector<std::string>{"mia3"});
        EXPECT_EQ(player.coinDelta.Get(), 2300);
        EXPECT_EQ(player.attackBinLevel.Get(), 20);
        EXPECT_EQ(player.attackBinSize.Get(), 140);
        EXPECT_FALSE(referee.IsDue());
    }
}

TEST_F(AttackTest, WhatAnEarlierRunStruckForIsPaidInThisOne) {
    Begin();
    server.losesAnswers = true;
    referee.Strike({.playerId = "mia"}, 0);
    Settle();
    ASSERT_EQ(player.coinDelta.Get(), 0);
    // Nobody of that run is left.
    Referee::Appoint(std::make_unique<ServerReferee>());
    Engine::Journal::Instance().TakeNew();
    Reconnect();
    const auto told = Engine::Journal::Instance().TakeNew();
    EXPECT_TRUE(std::ranges::any_of(told, [](const auto& entry) {
        return entry.text.find("targetsAttacked=Section 0 Item 0") != std::string::npos;
    })) << "analytics hears of it, too";
    EXPECT_EQ(player.coinDelta.Get(), 2300);
    EXPECT_EQ(AttackCounter::Instance().attacksPerformed.Get(), 1);
    EXPECT_EQ(struck.size(), 1u);
}

TEST_F(AttackTest, TheServerMayOweOneWhateverTheBinHolds) {
    Bins().set_attack_amount(40);
    Begin();
    EXPECT_FALSE(referee.IsDue());
    Bins().set_is_attack_full(true);
    Reconnect();
    ASSERT_TRUE(referee.IsDue());
    Bins().set_is_attack_full(false);
    referee.Strike({.playerId = "mia"}, 0);
    Settle();
    EXPECT_FALSE(referee.IsDue());

    protos::Match3FinishResponse response;
    *response.mutable_attack_response()->mutable_attackee() = Opponent("mia", {1});
    AttackReferee::Take(response);
    EXPECT_TRUE(referee.IsDue()) << "it has named somebody";
}

TEST_F(AttackTest, WhoTellsOfNoParkLivesWhereThePlayerDoes) {
    player.parkLevel.Set(2);
    player.sectionLevel.Set(1);
    protos::OpponentInfo opponent = Opponent("mia", {});
    opponent.clear_park_state();
    const Engine::Result<Rival> rival = Rival::From(opponent);
    ASSERT_TRUE(rival);
    EXPECT_EQ(rival->place, (Rules::ParkPlace{2, 1}));
    EXPECT_EQ(rival->buildings, Rival::From(opponent)->buildings) << "it stays as it is";
}

TEST_F(AttackTest, OnlyAParkThatCanBeStruckIsVisited) {
    const struct {
        protos::OpponentInfo opponent;
        bool isFit;
    } cases[] = {
        {Opponent("mia", {1, 0, 0, 0, 0}), true},
        {Opponent("mia", {1}), true},
        {Opponent("mia", {99, -3}), true},
        {Opponent("mia", {0, 0, 0, 0, 0}), false},
        {Opponent("mia", {}), false},
        {Opponent("", {1, 1, 1, 1, 1}), false},
        {Opponent("mia", {1, 1, 1, 1, 1}, 99), false},
        {Opponent("mia", {1, 1, 1, 1, 1}, -1), false},
    };
    for (const auto& [opponent, isFit] : cases) {
        const Engine::Result<Rival> rival = Rival::From(opponent);
        ASSERT_EQ(rival.IsSuccessful(), isFit) << opponent.ShortDebugString();
        if (!rival) continue;
        EXPECT_EQ(rival->buildings.size(), rival->Section().sectionItems.size());
        EXPECT_LE(rival->buildings[0].level, 5);
    }

    Begin();
    // The last level's answer names somebody; who can't be visited is replaced.
    protos::Match3FinishResponse response;
    *response.mutable_attack_response()->mutable_attackee() = Opponent("max", {});
    player.serverMatch3Finish.Set({true, std::make_shared<const protos::Match3FinishResponse>(response)});
    server.MockRoute(AttackRoutes::GetRandomProfile, [](const auto&) {
        protos::AttackRandomProfileResponse found;
        *found.mutable_attackee() = Opponent("mia", {2});
        return found;
    });
    const auto finding = referee.FindRival();
    Settle();
    ASSERT_TRUE(finding.IsDone());
    EXPECT_EQ(finding.Get()->playerId, "mia");
}

}  // namespace
}  // namespace Game
