/*
 * Steps a physics world at a fixed rate and shows its bodies smoothly in between. A body enters
 * the world when it is enabled and joins its space's list. Each fixed step first remembers where
 * the listed bodies are, then moves the world on, and each frame places their objects between the
 * two. What is seen therefore trails the world by up to one fixed step.
 */
#include "engine/physics/PhysicsSpace.h"

#include "engine/frame/Runtime.h"

namespace Engine {

namespace {

constexpr float stepSeconds = std::chrono::duration<float>(Runtime::fixedStep).count();

// Between two turns that are close together.
Quaternion Between(Quaternion from, Quaternion to, float share) {
    const float facing = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    // A quaternion and its negative are the same rotation, so where the two face apart one is
    // negated to take the shorter way: at a share of 0.25, rest is -0.75 instead of 0.75.
    const float rest = facing < 0 ? share - 1 : 1 - share;
    const Quaternion sum{from.x * rest + to.x * share, from.y * rest + to.y * share,
                         from.z * rest + to.z * share, from.w * rest + to.w * share};
    const float length = std::sqrt(sum.x * sum.x + sum.y * sum.y + sum.z * sum.z + sum.w * sum.w);
    return {sum.x / length, sum.y / length, sum.z / length, sum.w / length};
}

}  // namespace

PhysicsWorld& PhysicsSpace::World() {
    // Made by the first body, as bodies may come into play before their space.
    if (!world) world = PhysicsWorld::Make(rules);
    return *world;
}

void PhysicsSpace::EveryFixedStep() {
    for (SolidBody* body : bodies) body->Remember();
    for (int i = 0; i < pace; ++i) {
        stepping(stepSeconds);
        World().Step(stepSeconds);
        stepped();
    }
}

void PhysicsSpace::EveryFrame() {
    // So much of the next step has passed.
    const auto since = Clock::Current().Scaled() % Runtime::fixedStep;
    const float share = std::chrono::duration<float>(since).count() / stepSeconds;
    for (SolidBody* body : bodies) body->Show(share);
}

void SolidBody::WhenEnabled() {
    space = Object().GetInParents<PhysicsSpace>();
    Enter();
    // Reads the body that Enter has just made, so it can't come first.
    Remember();
    space->bodies.push_back(this);
}

void SolidBody::WhenDisabled() {
    Leave();
    if (space) std::erase(space->bodies, this);
}

void SolidBody::ShowAtOnce() {
    Remember();
    Show(0);
}

void SolidBody::Show(float share) {
    Object().SetPosition(Mix(before.place, Place(), share));
    Object().SetRotation(Between(before.turn, Turn(), share));
}

void SolidDisc::Enter() {
    body = World().Add(PhysicsWorld::Disc{radius, height, mass, material}, Object().Position(),
                       Object().Rotation());
}

void SolidBox::Enter() {
    body = World().Add(PhysicsWorld::Box{from, to, material, moves}, Object().Position());
}

}  // namespace Engine
