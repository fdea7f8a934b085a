/*
 * Checks small helpers for time, indices, numbers, random picks and profile pictures, largely
 * through tables of inputs with the exact result expected. Several helpers are static and are
 * handed no clock, random source or language; the tests set one up beforehand, as a local object
 * or through the Localization singleton.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/frame/Runtime.h"
#include "game/state/ProfilePictures.h"
#include "game/utils/BigNumberFormatter.h"
#include "game/utils/DebugPrintUtil.h"
#include "game/utils/IndexUtil.h"
#include "game/utils/NumberLocalizationExtensions.h"
#include "game/utils/ObjectCounter.h"
#include "game/utils/RandomExtensions.h"
#include "game/utils/TimeUtil.h"
#include "game/utils/UniqueCardinalNeighborMatrix.h"
#include "localization/Localization.h"

namespace Rivoze::Source::Utils {
namespace {

TEST(TimeUtilTest, TimeLeftShowsItsTwoLargestUnits) {
    // 90061 s are 1 d 1 h 1 min 1 s: the short form drops what follows its two units without
    // rounding, and the clock form turns the day into 25 hours. A negative time keeps its sign at
    // the seconds.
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
    // 2040 lies past the range of signed 32-bit seconds, which ends in 2038; 2105 is near the end
    // of the unsigned range, in 2106.
    for (const int year : {2026, 2040, 2105}) {
        clock.SetUtcNow(Engine::DateTime::FromDate(year, 2, 3));
        const Engine::DateTime now = TimeUtil::TimestampToDateTime(TimeUtil::GetCurrentTimestamp());
        EXPECT_EQ(now, clock.LocalNow()) << year;
        EXPECT_EQ(now.kind, Engine::DateTimeKind::Local);
    }
}

TEST(IndexUtilTest, CellsAreCountedRowByRow) {
    // 7 is column 1 of row 2 when rows are 3 wide: 1 + 2 * 3.
    EXPECT_EQ(IndexUtil::LinearToIndex2D(7, 3), std::pair(1, 2));
    EXPECT_EQ(IndexUtil::Index2DToLinear(1, 2, 3), 7);
}

TEST(DebugPrintUtilTest, GridsReadRowByRow) {
    EXPECT_EQ(DebugPrintUtil::EnumerableString(std::vector{1, 2, 3}), "1,2,3");
    EXPECT_EQ(DebugPrintUtil::EnumerableString(std::vector{"", "a", ""}), ",a,");
    // The first index is the column, so 1 and 4 share a printed row. Each value is followed by the
    // separator, the last in a row included.
    const int columns[2][3]{{1, 2, 3}, {4, 5, 6}};
    EXPECT_EQ(DebugPrintUtil::MatrixString(columns, ","), "1,4,\n2,5,\n3,6,\n");
}

using namespace Rivoze::Global::Scripts::Utils;

TEST(NumberTest, LargeSumsTakeLittleRoomAndReadInThePlayersLanguage) {
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {LOOPRIDE_BUILT_CONTENT}});
    // The unit is chosen before rounding, so 999999 with one decimal becomes 1000k and not 1M. Up
    // to three decimals are kept, without zeros at the end. A small m means thousandths: 0.5 is
    // 500m.
    const std::tuple<float, const char*, const char*> cases[]{
        {0.0f, "0", "0"},
        {999.0f, "999", "999"},
        {1000.0f, "1k", "1k"},
        {12345.0f, "12.345k", "12.3k"},
        {999999.0f, "999.999k", "1000k"},
        {1234567.0f, "1.235M", "1.2M"},
        {-2500.0f, "-2.5k", "-2.5k"},
        {0.5f, "500m", "500m"},
        {0.0012f, "1.2m", "1.2m"},
    };
    for (const auto& [number, text, shorter] : cases) {
        EXPECT_EQ(BigNumberFormatter::Humanize(number), text);
        EXPECT_EQ(BigNumberFormatter::HumanizeOneDecimal(number), shorter);
    }
    EXPECT_EQ(BigNumberFormatter::Humanize(1500, true), "1.5K");

    const auto grouped = [](int number) {
        return NumberLocalizationExtensions::LocalizeIntegralNoDecimals(number);
    };
    EXPECT_EQ(grouped(-1234567), "-1,234,567");
    // Changes the language for all that follows, so the English expectations have to come first.
    Vuderaz::Localization::Localization::Instance().SetPreferredLanguage("de");
    EXPECT_EQ(grouped(1234567), "1.234.567");
    EXPECT_EQ(BigNumberFormatter::Humanize(1500), "1,5k");
}

TEST(RandomTest, PicksEachEnumeratorButTheFirstIfThatStandsForNothing) {
    enum class Card { Undefined, Top, Middle, Low };
    Engine::Randoms randoms;
    randoms.Seed(1);
    ObjectCounter<Card> drawn;
    // With true the first enumerator is left out. The other three share 300 draws, about 100 each,
    // so asking for more than 70 leaves room for chance.
    for (int i = 0; i < 300; ++i) drawn.Increment(EnumExtensions::RandomEnum<Card>(true));
    EXPECT_EQ(drawn.Count(Card::Undefined), 0);
    for (const Card card : {Card::Top, Card::Middle, Card::Low}) EXPECT_GT(drawn.Count(card), 70);
    drawn.Reset(Card::Top);
    // From zero the count goes on to -1; it has no floor.
    drawn.Decrement(Card::Top);
    EXPECT_EQ(drawn.Count(Card::Top), -1);
}

TEST(UniqueCardinalNeighborMatrixTest, NeighboursDifferAndNoneIsUsedTooOften) {
    using Matrix = Rivoze::Global::Utils::UniqueCardinalNeighborMatrix<int>;
    Engine::Randoms randoms;
    randoms.Seed(1);
    int built = 0;
    for (int i = 0; i < 200; ++i) {
        // Twelve cells and four pieces used at most 3 times each leave nothing over, so a finished
        // matrix holds each piece exactly 3 times. Building can fail and return false; such tries
        // are skipped, and the count of the others is checked after the loop.
        Matrix cards(3, 4, {0, 1, 2, 3}, 3);
        if (!cards.BuildMatrix(false)) continue;
        ++built;
        ObjectCounter<int> used;
        for (int cell = 0; cell < 12; ++cell) {
            const auto [x, y] = IndexUtil::LinearToIndex2D(cell, 3);
            used.Increment(*cards.At(x, y));
            EXPECT_EQ(cards.LinearMatrix()[cell], cards.At(x, y));
            if (x > 0) {
                EXPECT_NE(cards.At(x, y), cards.At(x - 1, y));
            }
            if (y > 0) {
                EXPECT_NE(cards.At(x, y), cards.At(x, y - 1));
            }
        }
        for (int piece = 0; piece < 4; ++piece) EXPECT_EQ(used.Count(piece), 3);
    }
    EXPECT_GT(built, 100);

    Matrix tooFew(2, 2, {7});
    EXPECT_FALSE(tooFew.BuildMatrix(false));
    // True lifts the rule about neighbours, so a single piece can fill the matrix.
    EXPECT_TRUE(tooFew.BuildMatrix(true)) << "anything may lie anywhere";
}

TEST(ProfilePicturesTest, OnlyOurOwnPicturesAreEverLookedUp) {
    using Game::ProfilePictures;
    EXPECT_EQ(ProfilePictures::GetProfileFilePath(7), "ProfilePics/pic07");
    EXPECT_EQ(ProfilePictures::GetProfileFilePath(12), "ProfilePics/pic12");
    EXPECT_EQ(ProfilePictures::GetProfileFilePath(-2), std::nullopt);
    for (const int number : {-1, 0, 7, 14})
        EXPECT_EQ(ProfilePictures::GetProfileIndexFromFilePath(*ProfilePictures::GetProfileFilePath(number)),
                  number);
    EXPECT_EQ(ProfilePictures::GetProfileImage("ProfilePics/pic14"), "avatars/pic14");
    // Whatever is not exactly one of the known names, even if it begins like one, becomes pic00.
    for (const char* path :
         {"facebook", "", "../../secret", "ProfilePics/pic15", "ProfilePics/pic-3", "ProfilePics/pic1/../x"})
        EXPECT_EQ(ProfilePictures::GetProfileImage(path), "avatars/pic00") << path;

    const auto account = [](const char* avatar, const char* account) {
        // The copy into std::string is made before the temporary name from NameOf is gone.
        return std::string(ProfilePictures::AccountIn(ProfilePictures::NameOf(avatar, account)));
    };
    EXPECT_EQ(account("facebook", "12"), "12");
    EXPECT_EQ(account("facebook", ""), "") << "nobody knows whose";
    EXPECT_EQ(account("ProfilePics/pic07", "12"), "");
}

}  // namespace
}  // namespace Rivoze::Source::Utils
