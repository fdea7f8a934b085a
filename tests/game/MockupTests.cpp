#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/events/LiveEvents.h"
#include "game/events/mockup/MadeUpEvents.h"
#include "game/events/season/SeasonPass.h"
#include "game/park/profile/Profile.h"
#include "game/state/GlobalManager.h"
#include "game/state/LeaguesDivisionsData.h"
#include "protocol/league.pb.h"

namespace Game {
namespace {

class MockupTest : public testing::Test {
protected:
    MockupTest() { Engine::Journal::Instance().SetEcho(false); }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
};

TEST_F(MockupTest, EveryOpenEventTakesPlaceUntilAnotherPlayerBegins) {
    GlobalManager::Instance().playerData.matchLevel.Set(500);
    const protos::StartupResponse told = MadeUpEvents();
    LiveEvent& popcorn = LiveEvents::Find(FeatureNames::PopcornParty);
    popcorn.Take(told);
    EXPECT_TRUE(popcorn.IsOn());
    LeaguesDivisionsData::Instance().SetOwn(protos::LEAGUE_DIVISION_PRO_1);
    Profile::Instance().facebookId = "12";
    GlobalManager::Instance().anotherPlayerBegins();
    EXPECT_FALSE(popcorn.IsOn());
    EXPECT_FALSE(LeaguesDivisionsData::Instance().Own()) << "they are paid more in it";
    EXPECT_EQ(Profile::Instance().facebookId, "");
}

TEST_F(MockupTest, GiftsWaitInTheMadeUpSeason) {
    SeasonPass& pass = SeasonPass::Instance();
    pass.Take(MadeUpEvents());
    EXPECT_EQ(pass.StateOf(1, SeasonPass::Lane::Free), SeasonPass::Gift::Waiting);
    EXPECT_EQ(pass.StateOf(4, SeasonPass::Lane::Free), SeasonPass::Gift::Locked);
}

}  // namespace
}  // namespace Game
