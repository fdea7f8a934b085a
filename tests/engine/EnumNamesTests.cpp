/*
 * Checks that enumerators can be turned into their names and back, for enums with gaps, negative
 * values or a place inside a class.
 */
#include "engine/core/EnumNames.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

struct Holder {
    enum class Sparse { None = -1, One = 1, Last = 128 };
};
enum Plain : int { PlainRed, PlainBlue = 5 };

TEST(EnumNames, AreThoseOfTheCodeWhereverTheEnumStands) {
    EXPECT_EQ(NameOf(Holder::Sparse::None), "None");
    EXPECT_EQ(NameOf(Holder::Sparse::Last), "Last");
    EXPECT_EQ(NameOf(PlainBlue), "PlainBlue");
    EXPECT_EQ(ValueNamed<Holder::Sparse>("One"), Holder::Sparse::One);
}

TEST(EnumNames, AreMissingWhereNoEnumeratorIs) {
    // The value 2 lies in a gap between enumerators and 500 beyond the last one; both are valid
    // values of the type without a name.
    EXPECT_EQ(NameOf(static_cast<Holder::Sparse>(2)), "");
    EXPECT_EQ(NameOf(static_cast<Holder::Sparse>(500)), "");
    EXPECT_EQ(ValueNamed<Holder::Sparse>("Two"), std::nullopt);
    EXPECT_EQ(ValueNamed<Holder::Sparse>(""), std::nullopt);
}

}  // namespace
}  // namespace Engine
