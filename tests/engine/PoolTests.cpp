/*
 * Takes a pool of copies of one template through filling, handing out, growing, returning and
 * resetting. The steps build on each other: the counts at the end depend on the three objects that
 * are still out before Reset.
 */
#include <gtest/gtest.h>

#include "engine/frame/Runtime.h"
#include "engine/scene/Pool.h"

namespace Engine {
namespace {

struct Sweet : Component {
    std::function<void()> whenHidden;
    void WhenDisabled() override {
        // Emptied before the call, so the function runs once even if hiding happens again while it
        // runs.
        if (whenHidden) std::exchange(whenHidden, nullptr)();
    }
};

struct SweetPool : Pool<Sweet> {
    int resets = 0;
    void WhenReset(Sweet&) override { ++resets; }
};

TEST(PoolTest, HandsOutTheLastReturnedGrowsWhenEmptyAndTakesAllBack) {
    Runtime runtime({Clock::Source::Hand, {}});
    runtime.componentTypes.Add<Sweet>();
    SceneObject& original = runtime.world.CreateIn(runtime.world.StoreScene(), "Sweet");
    original.Add<Sweet>();
    runtime.templates.Put("Sweet", original);

    auto& pool = runtime.world.Create("Pool").Add<SweetPool>();
    pool.prefab = Template<Sweet>("Sweet");
    pool.initialSize = 2;
    pool.Initialize();
    EXPECT_EQ(pool.FreeCount(), 2u);

    Sweet& first = pool.GetObject();
    Sweet& second = pool.GetObject();
    Sweet& third = pool.GetObject();
    EXPECT_TRUE(first.Object().IsActive());
    const Handle<Sweet> held = second;
    bool arrived = false;
    runtime.tweens.Move(second.Object(), {3, 3}, 0.1f).Then([&] { arrived = true; });
    pool.ReturnObject(second);
    // The second return changes nothing: one object is free, not two.
    pool.ReturnObject(second);
    EXPECT_EQ(pool.FreeCount(), 1u);
    EXPECT_FALSE(held) << "what it was is gone, even once it comes out again";
    EXPECT_EQ(&pool.GetObject(), &second);
    EXPECT_FALSE(held);
    runtime.RunFor(0.2);
    EXPECT_FALSE(arrived);

    // Moved away from the pool's object, so that Reset has to bring it back there.
    third.Object().SetParent(nullptr);
    // One has others made in its place as it goes.
    second.whenHidden = [&] {
        for (int i = 0; i < 3; ++i) pool.GetObject();
    };
    // Three are out and hiding one takes three more, so six must come back.
    pool.Reset();
    EXPECT_EQ(pool.FreeCount(), 6u);
    EXPECT_EQ(pool.resets, 6);
    EXPECT_EQ(third.Object().Parent(), &pool.Object());
}

}  // namespace
}  // namespace Engine
