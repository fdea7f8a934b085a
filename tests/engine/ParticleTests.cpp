/*
 * Watches particle systems through what they draw, on a hand-driven clock. A system is set up
 * while its object is inactive and starts when that is switched on; frames are run, and the
 * vertices of a fresh draw list tell how many particles live and where. Covered are delay, bursts
 * and loops, moving emitters, flights to a target with their events, and the separation of
 * decoration from the random numbers of the game.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

class ParticleTest : public testing::Test {
protected:
    ParticleTest() {
        Journal::Instance().SetEcho(false);
        Sprite square;
        square.size = {10, 10};
        square.trimmed = {0, 0, 10, 10};
        runtime.sprites.Put("square", square);
    }
    // Settings are made while the object is inactive. Added to an active object, the system could
    // start with its defaults before setUp had changed them.
    ParticleSystem& Make(const std::function<void(ParticleSystem&)>& setUp) {
        SceneObject& object = runtime.world.Create("Effect");
        object.SetActive(false);
        auto& system = object.Add<ParticleSystem>();
        system.sprites = {"square"};
        setUp(system);
        object.SetActive(true);
        return system;
    }
    // Draws the stage without running a frame, so looking doesn't move the time on.
    std::vector<DrawList::Vertex> Seen() {
        DrawList list;
        list.Begin(runtime.screen.Size());
        runtime.stage.Draw(list);
        return list.Vertices();
    }
    // Four corners make one particle.
    std::size_t Count() { return Seen().size() / 4; }

    Runtime runtime{{Clock::Source::Hand, {}}};
};

TEST_F(ParticleTest, ThrowsAfterItsDelayThenLetsTheRestFly) {
    ParticleSystem& system = Make([](ParticleSystem& it) {
        it.startDelay = 0.5f;
        it.duration = 1;
        it.life = 0.5f;
        it.rate = 20;
        it.bursts = {{0, 5}, {0.9f, 7}};
    });
    // Emission lasts from 0.5 to 1.5 seconds and a particle lives for 0.5. At 1.3 the first burst
    // is gone and the rate alone keeps about 10 alive; at 1.45 the second burst, due at 1.4, adds
    // 7. At 1.6 about 8 + 7 remain, and at 2.0 the last one dies.
    const struct {
        double until;
        std::size_t fewest, most;
        bool isEmitting, isPlaying;
    } moments[] = {{0.4, 0, 0, true, true},    {0.55, 5, 7, true, true},   {1.3, 9, 11, true, true},
                   {1.45, 16, 18, true, true}, {1.6, 14, 17, false, true}, {2.1, 0, 0, false, false}};
    double time = 0;
    for (const auto& moment : moments) {
        // The moments count from the start, so only the difference to the previous one is run.
        runtime.RunFor(moment.until - time);
        time = moment.until;
        EXPECT_GE(Count(), moment.fewest) << time;
        EXPECT_LE(Count(), moment.most) << time;
        EXPECT_EQ(system.IsEmitting(), moment.isEmitting) << time;
        EXPECT_EQ(system.IsPlaying(), moment.isPlaying) << time;
    }
    system.Play();
    runtime.RunFor(0.6);
    EXPECT_GE(Count(), 5u);
    // Switching the object off ends the playing although particles are still in flight.
    system.Object().SetActive(false);
    EXPECT_FALSE(system.IsPlaying());
}

TEST_F(ParticleTest, ALoopRepeatsItsBurstsUntilStopped) {
    ParticleSystem& system = Make([](ParticleSystem& it) {
        it.loop = true;
        it.duration = 0.3f;
        it.life = 0.1f;
        it.bursts = {{0.1f, 4}};
    });
    // In each round of 0.3 seconds the burst is alive from 0.1 to 0.2, so the middle of the round
    // shows it and the end doesn't.
    for (int round = 0; round < 3; ++round) {
        runtime.RunFor(0.15);
        EXPECT_EQ(Count(), 4u) << round;
        runtime.RunFor(0.15);
        EXPECT_EQ(Count(), 0u) << round;
    }
    system.Stop();
    // Without the stop, the next burst would be visible at this moment.
    runtime.RunFor(0.15);
    EXPECT_EQ(Count(), 0u);
}

TEST_F(ParticleTest, WhatFliesStaysBehindOrGoesWithItsObject) {
    for (const bool staysBehind : {true, false}) {
        ParticleSystem& system = Make([&](ParticleSystem& it) {
            it.bursts = {{0, 1}};
            it.speed = 0;
            it.staysBehind = staysBehind;
        });
        runtime.RunFrame();
        const float before = Seen().at(0).x;
        system.Object().SetPosition({2, 0});
        runtime.RunFrame();
        // A unit is 100 pixels here, so moving the object by 2 takes particles that go with it 200
        // pixels along.
        EXPECT_NEAR(Seen().at(0).x - before, staysBehind ? 0 : 200, 0.1f);
        // The system is removed before the next round, so that the first vertex seen there belongs
        // to the new one.
        system.Object().Destroy();
        runtime.RunFrame();
    }
}

TEST_F(ParticleTest, ATrailLiesAlongTheWayThoughNobodyLookedUntilItsEnd) {
    ParticleSystem& system = Make([](ParticleSystem& it) {
        it.rate = 40;
        it.speed = 0;
    });
    // The emitter goes 3 units out and back, which is 300 pixels, and nothing is drawn until the
    // end. If particles got their places when drawn, they would all lie where the object stopped.
    // About 20 are thrown in these 31 frames.
    for (int i = 0; i <= 30; ++i) {
        // There and back.
        system.Object().SetPosition({i < 15 ? i * 0.2f : (30 - i) * 0.2f, 0});
        runtime.RunFrame();
    }
    const auto seen = Seen();
    const auto [left, right] = std::ranges::minmax(seen, {}, &DrawList::Vertex::x);
    EXPECT_GT(seen.size(), 15u * 4);
    EXPECT_GT(right.x - left.x, 250);
}

TEST_F(ParticleTest, WhatIsThrownAtATargetHitsItWhereverThatGoes) {
    SceneObject& goal = runtime.world.Create("Goal");
    ParticleTarget* aim = nullptr;
    std::string told;
    ParticleSystem& system = Make([&](ParticleSystem& it) {
        it.bursts = {{0, 2, 2, 0.2f}};
        // It waits for Play, so that the bursts can be changed before anything is thrown.
        it.playsAtOnce = false;
        aim = &it.Object().Add<ParticleTarget>();
        aim->target = goal;
        aim->delay = 0.5f;
        aim->onFirstHit.AddListener([&] { told += "first "; });
        aim->onHit.AddListener([&] { told += "hit "; });
        aim->onLastHit.AddListener([&] { told += "last"; });
    });
    // The two volleys, 0.2 seconds apart, now throw one particle each, hence two hits below. With
    // 2 it is four particles.
    system.UpdateBursts(1);
    system.Play();
    runtime.RunFor(0.45);
    const float start = Seen().at(0).x;
    goal.SetPosition({4, 0});
    runtime.RunFor(0.3);
    // The pull begins after 0.5 seconds. At 0.75 the particle has covered half of the 400 pixels
    // to the moved goal, so it follows the target instead of its old place.
    EXPECT_NEAR(Seen().at(0).x - start, 200, 10) << "half the way in half of its time";
    EXPECT_EQ(told, "");
    runtime.RunFor(0.5);
    EXPECT_EQ(told, "first hit hit last");
    // All may have arrived before the system's time is over.
    system.duration = 3;
    system.Play();
    runtime.RunFor(2);
    // Both have hit, but the system runs for 3 seconds now, and the last hit is not announced
    // before it is over.
    EXPECT_EQ(told, "first hit hit lastfirst hit hit ");
    runtime.RunFor(2);
    EXPECT_EQ(told, "first hit hit lastfirst hit hit last");
    system.duration = 1;
    system.UpdateBursts(2);
    system.Play();
    runtime.RunFor(0.4);
    EXPECT_EQ(Count(), 4u);
    system.CleanAll();
    EXPECT_EQ(Count(), 0u);
}

TEST_F(ParticleTest, DecorationNeverChangesTheGame) {
    runtime.randoms.Seed(7);
    // The next number is drawn from a copy, which leaves the game's own generator where it was.
    // Had a particle drawn from that one, the comparison at the end would fail.
    const std::uint32_t expected = Random(runtime.randoms.play).Next();
    Make([](ParticleSystem& it) { it.rate = 100; });
    runtime.RunFor(0.5);
    EXPECT_GT(Count(), 40u);
    EXPECT_EQ(runtime.randoms.play.Next(), expected);
}

}  // namespace
}  // namespace Engine
