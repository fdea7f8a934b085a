#include <google/protobuf/timestamp.pb.h>
#include <gtest/gtest.h>

#include <limits>

#include "protocol/EnumNames.h"
#include "protocol/Timestamps.h"
#include "protocol/startup.pb.h"

using Protocol::ShortName;

TEST(EnumNames, DropTheNameOfTheirEnum) {
    EXPECT_EQ(ShortName(protos::LEAGUE_DIVISION_INTERMEDIATE_1), "Intermediate1");
    EXPECT_EQ(ShortName(protos::LEAGUE_STATUS_CALCULATING_RESULTS), "CalculatingResults");
    EXPECT_EQ(ShortName(protos::PreLevelPowerUpType_COLOR_BOMB), "ColorBomb");
    EXPECT_EQ(ShortName(protos::MATCH3_STATE_PLAYING), "Playing");
    EXPECT_EQ(ShortName(protos::DONE), "Done");
    // These begin otherwise.
    EXPECT_EQ(ShortName(protos::MATCH3_WIN), "Match3Win");
    EXPECT_EQ(ShortName(protos::TASK_COMPLETE_RIVAR_PARKS), "TaskCompleteRivarParks");
    EXPECT_EQ(ShortName(protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS), "Award15TimedPreLevelRockets");
    EXPECT_EQ(ShortName(static_cast<protos::TaskType>(40)), "40");
}

TEST(Timestamps, BecomeDatesAndBack) {
    using namespace std::chrono_literals;
    const auto date = Engine::DateTime::FromDate(2024, 2, 29, 12h + 500ms);
    const auto time = Protocol::ToTimestamp(date);
    EXPECT_EQ(time.seconds(), 1'709'208'000);
    EXPECT_EQ(time.nanos(), 500'000'000);
    EXPECT_EQ(Protocol::ToDateTime(time), date);

    const auto beforeTheEpoch = Engine::DateTime::FromDate(1969, 12, 31, 23h + 59min + 59s + 250ms);
    EXPECT_EQ(Protocol::ToTimestamp(beforeTheEpoch).seconds(), -1);
    EXPECT_EQ(Protocol::ToDateTime(Protocol::ToTimestamp(beforeTheEpoch)), beforeTheEpoch);

    google::protobuf::Timestamp endless;
    endless.set_seconds(std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(Protocol::ToDateTime(endless).Date(), std::chrono::year(9999) / 12 / 31);
}
