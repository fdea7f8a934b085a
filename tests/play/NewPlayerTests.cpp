#include <gtest/gtest.h>

#include "game/park/Park.h"
#include "tests/support/NewPlayer.h"

namespace Game {
namespace {

TEST(NewPlayerTest, WhatIsInSightLeadsThroughTheFirstParkIntoTheSecond) {
    NewGame game(1);
    NewPlayer player(std::ref(game));
    const auto hasBegunTheSecond = [] {
        return Park::Instance().Place() == Rules::ParkPlace{1, 0} && Park::Instance().Stages() > 0;
    };
    constexpr int patience = 900;
    for (int glances = 0; !hasBegunTheSecond(); ++glances) {
        ASSERT_LT(glances, patience) << player.Sight();
        player.LookAndAct();
    }
}

}  // namespace
}  // namespace Game
