/*
 * Shows that taking the value of a failed Result throws std::logic_error, by operator* as well as
 * by value().
 */
#include "engine/core/Result.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(ResultTest, AFailureHasNoValueToTake) {
    const Result<int> failed = MakeError("no");
    EXPECT_FALSE(failed);
    EXPECT_THROW(*failed, std::logic_error);
    EXPECT_THROW(failed.value(), std::logic_error);
    EXPECT_EQ(*Result<int>(7), 7);
}

}  // namespace
}  // namespace Engine
