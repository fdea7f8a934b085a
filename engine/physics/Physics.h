#pragma once

#include <memory>

#include "engine/core/Math.h"
#include "engine/data/Members.h"

namespace Engine {

// How solid bodies fall, slide and come to rest.
struct PhysicsRules {
    static auto Fields() {
        using Self = PhysicsRules;
        return Members<&Self::gravity, &Self::scale, &Self::iterations, &Self::linearDamping,
                       &Self::angularDamping, &Self::bounceFrom, &Self::still, &Self::upright,
                       &Self::fastestTurn>();
    }

    // What is slower than this after a step stands still, or rides on what moves below it. Without it the
    // small errors of every step would make piles creep.
    struct Still {
        static auto Fields() { return Members<&Still::speed, &Still::turn>(); }
        float speed = 0.02f, turn = 0.15f;
    };
    // A disc that leans more than this share of upright is turned towards lying flat, ever faster.
    struct Upright {
        static auto Fields() { return Members<&Upright::share, &Upright::turnPerSecond>(); }
        float share = 0.7f, turnPerSecond = 50;
    };

    float gravity = 9.81f;
    // So many times as large as in the world is everything reckoned, where bodies are small.
    float scale = 10;
    int iterations = 8;
    float linearDamping = 0.02f, angularDamping = 0.1f;
    float bounceFrom = 0.5f;  // slower hits don't bounce
    Still still;
    Upright upright;
    float fastestTurn = 8;  // in radians a second
};

// What a body is made of. Those of two that touch are multiplied.
struct PhysicsMaterial {
    static auto Fields() { return Members<&PhysicsMaterial::friction, &PhysicsMaterial::restitution>(); }
    float friction = 0.4f, restitution = 0.5f;
};

// A body in a world of solid bodies. It leaves when it is destroyed, which must be before its world is.
class PhysicsBody {
public:
    virtual ~PhysicsBody() = default;
    virtual Vec3 Position() const = 0;
    virtual Quaternion Rotation() const = 0;
};

// Falls and is pushed about.
class PhysicsDisc : public PhysicsBody {
public:
    // It is there at once, and at rest.
    virtual void JumpTo(Vec3 position, Quaternion rotation) = 0;
    // An impulse at a point of the world.
    virtual void Push(Vec3 impulse, Vec3 at) = 0;
    // How hard others hit it in the last step: by how much that changed its speed.
    virtual float Hit() const = 0;
};

// Goes where it is told, whatever lies in its way, and carries along what lies on it. It never turns.
class PhysicsBox : public PhysicsBody {
public:
    // It gets there in the course of the next step.
    virtual void MoveTo(Vec3 position) = 0;
    // It is there at once, and pushes nothing on its way.
    virtual void JumpTo(Vec3 position) = 0;
    // Whether others feel it.
    virtual void SetSolid(bool isSolid) = 0;
};

// Discs that fall on each other and among boxes, pile up and lie still. From the same start the same steps
// lead to the same end, on one kind of machine.
class PhysicsWorld {
public:
    static std::unique_ptr<PhysicsWorld> Make(const PhysicsRules& rules);
    virtual ~PhysicsWorld() = default;

    struct Disc {
        float radius = 1, height = 1, mass = 1;
        PhysicsMaterial material;
    };
    virtual std::unique_ptr<PhysicsDisc> Add(const Disc& disc, Vec3 position, Quaternion rotation) = 0;

    // By two of its corners, as it lies about its place.
    struct Box {
        Vec3 from, to;
        PhysicsMaterial material;
        bool moves = false;
    };
    virtual std::unique_ptr<PhysicsBox> Add(const Box& box, Vec3 position = {}) = 0;

    virtual void Step(float seconds) = 0;
};

}  // namespace Engine
