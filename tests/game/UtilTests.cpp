#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "game/utils/DebugPrintUtil.h"
#include "game/utils/IndexUtil.h"
#include "game/utils/TimeUtil.h"

namespace Rivoze::Source::Utils {
namespace {

TEST(TimeUtilTest, TimeLeftShowsItsTwoLargestUnits) {
    const std::tuple<int, const char*, const char*> cases[]{
        {90061, "1d 1h", "25:01:01"}, {3725, "1h 2m", "1:02:05"}, {125, "2m 5s", "0:02:05"},
        {59, "59s", "0:00:59"},       {-5, "-5s", "0:00:-05"},
    };
    for (const auto& [time, days, clock] : cases) {
        EXPECT_EQ(TimeUtil::GetFormattedTime(time, true), days);
        EXPECT_EQ(TimeUtil::GetFormattedTime(time, false), clock);
    }
}

TEST(TimeUtilTest, TimestampsReadOnThePlayersClock) {
    Engine::Clock clock(Engine::Clock::Source::Hand);
    clock.SetZoneOffset(std::chrono::hours(-3));
    const Engine::DateTime now = TimeUtil::TimestampToDateTime(TimeUtil::GetCurrentTimestamp());
    EXPECT_EQ(now, clock.LocalNow());
    EXPECT_EQ(now.kind, Engine::DateTimeKind::Local);
}

TEST(IndexUtilTest, CellsAreCountedRowByRow) {
    EXPECT_EQ(IndexUtil::LinearToIndex2D(7, 3), std::pair(1, 2));
    EXPECT_EQ(IndexUtil::Index2DToLinear(1, 2, 3), 7);
}

TEST(DebugPrintUtilTest, GridsReadRowByRow) {
    EXPECT_EQ(DebugPrintUtil::EnumerableString(std::vector{1, 2, 3}), "1,2,3");
    const int columns[2][3]{{1, 2, 3}, {4, 5, 6}};
    EXPECT_EQ(DebugPrintUtil::MatrixString(columns, ","), "1,4,\n2,5,\n3,6,\n");
}

}  // namespace
}  // namespace Rivoze::Source::Utils
