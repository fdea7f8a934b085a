/*
 * Runs coins over a flat ground in fixed steps and checks where they end up. Table owns the world,
 * the ground and the discs and offers ways to add coins, let time pass and pile up a heap; tests
 * use it as their base or build a second one. They look at rest, repeatability, moving boxes, the
 * strength of hits and fast falls.
 */
#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "engine/physics/Physics.h"

namespace Engine {
namespace {

// Half the height is 0.02, so a coin lying flat on the ground has its centre at y = 0.02. The
// expected heights below come from this.
constexpr PhysicsWorld::Disc coin{.radius = 0.1f, .height = 0.04f, .mass = 0.03f};
constexpr float step = 0.02f;

// A flat ground, and coins on it.
struct Table {
    // The reference stays good when the vector grows, because the discs are held by pointer, but
    // it ends when discs is cleared.
    PhysicsDisc& Add(Vec3 place, Vec3 turn = {}) {
        return *discs.emplace_back(world->Add(coin, place, Quaternion::FromEuler(turn)));
    }
    // The time is summed up in floats, so rounding may add a step. The same seconds still give the
    // same number of steps each time.
    void Pass(float seconds) {
        for (float time = 0; time < seconds; time += step) world->Step(step);
    }
    // Coins fall on a heap.
    void MakeHeap(std::uint64_t seed, int count) {
        Random dice(seed);
        for (int i = 0; i < count; ++i) {
            const Vec3 turn{dice.Float(0, 80), dice.Float(0, 360), 0};
            Add({dice.Float(-0.2f, 0.2f), 0.6f, dice.Float(-0.2f, 0.2f)}, turn);
            // The pause lets a coin fall clear of the starting height, so the next one doesn't
            // begin inside it.
            Pass(0.2f);
        }
    }

    // Declared first and so destroyed last: ground and discs are gone before the world they were
    // added to.
    std::unique_ptr<PhysicsWorld> world = PhysicsWorld::Make({});
    std::unique_ptr<PhysicsBox> ground = world->Add(PhysicsWorld::Box{{-1, -0.3f, -1}, {1, 0, 1}});
    std::vector<std::unique_ptr<PhysicsDisc>> discs;
};

class PhysicsTest : public testing::Test, protected Table {};

TEST_F(PhysicsTest, AHeapComesToRestAndStaysAsItIs) {
    MakeHeap(1, 60);
    Pass(5);
    std::vector<Vec3> places;
    for (const auto& disc : discs) {
        places.push_back(disc->Position());
        // It lies on the ground or on others, not on its rim and not in the ground.
        EXPECT_GT(places.back().y, 0.018f);
        // Shows how upright the coin's axis is, whichever face is up. Above 0.5 it leans by less
        // than 60 degrees.
        EXPECT_GT(std::abs(disc->Rotation().Turn({0, 1, 0}).y), 0.5f);
    }
    // Half a minute more must not let the heap creep by a centimetre.
    Pass(30);
    for (std::size_t i = 0; i < discs.size(); ++i)
        EXPECT_LT((discs[i]->Position() - places[i]).Length(), 0.01f) << i;
}

TEST_F(PhysicsTest, TheSameStepsLeadToTheSameEnd) {
    // Every call builds its own world from the same seed. The places are compared exactly, without
    // tolerance, so the order of the steps and of the adding has to be the same too.
    const auto end = [] {
        Table heap;
        heap.MakeHeap(2, 30);
        std::vector<Vec3> places;
        for (const auto& disc : heap.discs) places.push_back(disc->Position());
        return places;
    };
    EXPECT_EQ(end(), end());
}

TEST_F(PhysicsTest, AMovingBoxPushesWhatLiesBeforeItAndCarriesWhatLiesOnIt) {
    const auto box = world->Add(PhysicsWorld::Box{{-0.5f, 0, 0}, {0.5f, 0.15f, 0.5f}, {}, true});
    const PhysicsDisc &before = Add({0, 0.02f, -0.2f}), &above = Add({0, 0.17f, 0.2f});
    Pass(0.5f);
    for (int i = 0; i < 100; ++i) {
        // Each step moves the box on by 0.005, which is 0.5 after 100 steps. Its front then lies
        // at z = -0.5 and the pushed coin one radius further, at -0.6; the carried one goes from
        // 0.2 to -0.3.
        box->MoveTo({0, 0, -0.25f * step * static_cast<float>(i + 1)});
        world->Step(step);
    }
    EXPECT_NEAR(before.Position().z, -0.6f, 0.03f);
    EXPECT_NEAR(above.Position().z, -0.3f, 0.02f);
    EXPECT_NEAR(above.Position().y, 0.17f, 0.002f);

    // What isn't solid is passed through, and a jump pushes nothing.
    box->SetSolid(false);
    // The new place covers the pushed coin, which must stay at -0.6, while the coin on top loses
    // its support and drops to the ground.
    box->JumpTo({0, 0, -1});
    Pass(1);
    EXPECT_NEAR(before.Position().z, -0.6f, 0.03f);
    EXPECT_NEAR(above.Position().y, 0.02f, 0.002f);
}

TEST_F(PhysicsTest, TellsHowHardADiscWasHit) {
    const PhysicsDisc& disc = Add({0, 0.5f, 0});
    float hardest = 0;
    // The fall takes about 0.3 seconds, so the first 10 steps, 0.2 seconds, are free of contact.
    // The 20 steps after them contain the impact.
    for (int i = 0; i < 10; ++i) {
        world->Step(step);
        EXPECT_LT(disc.Hit(), 0.1f) << "it falls";
    }
    for (int i = 0; i < 20; ++i) {
        world->Step(step);
        hardest = std::max(hardest, disc.Hit());
    }
    // The speed at the ground is about 3.1. The hit is larger because it also holds the speed with
    // which the coin bounces back.
    EXPECT_NEAR(hardest, 3.7f, 0.4f) << "as fast as it fell, and some way back";
    Pass(1);
    // Even at rest the ground takes back what gravity adds in a step, about 9.8 * 0.02 = 0.2.
    EXPECT_LT(disc.Hit(), 0.25f) << "only the ground carries it";
}

TEST_F(PhysicsTest, WhatFallsFastStillMeetsTheGround) {
    // From 50 high the coin arrives at more than 31 a second, over 0.6 in a step, while the ground
    // is 0.3 thick. Checking places only at the ends of steps could miss it altogether.
    for (const float height : {0.5f, 5.0f, 50.0f}) {
        PhysicsDisc& disc = Add({0, height, 0}, {30, 0, 20});
        disc.Push({0, -0.3f, 0}, {0, height, 0});
        Pass(8);
        EXPECT_NEAR(disc.Position().y, 0.02f, 0.03f) << height;
        // The coin is taken away, or the next one would land on it instead of the ground.
        discs.clear();
    }
}

}  // namespace
}  // namespace Engine
