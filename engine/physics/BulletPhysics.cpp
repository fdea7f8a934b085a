/*
 * Runs the game's physics world on Bullet. Lengths, speeds and impulses are multiplied by
 * rules.scale on the way in and divided by it on the way out. Discs and boxes put themselves into
 * the world when they are made and take themselves out when they are destroyed, so the world must
 * outlive them. In a step the discs first note where they are, then Bullet moves them, then they
 * judge their hit and whether they rest, and last the moving boxes start a new way.
 */
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/physics/DiscContacts.h"
#include "engine/physics/Physics.h"

namespace Engine {
namespace {

btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

btDefaultCollisionConstructionInfo Pools() {
    btDefaultCollisionConstructionInfo info;
    // DiscContacts are built in elements of Bullet's pool, which are as large as the biggest
    // algorithm it knows of. It must be told of this one, or they would be written past the end of
    // their element.
    info.m_customCollisionAlgorithmMaxElementSize = sizeof(DiscContacts);
    // More than a full machine has. Making room for the usual four times as many would hold up its first
    // frame; what finds none is kept elsewhere.
    info.m_defaultMaxPersistentManifoldPoolSize = 1024;
    info.m_defaultMaxCollisionAlgorithmPoolSize = 1024;
    return info;
}

class BulletDisc;
class BulletBox;

class BulletWorld final : public PhysicsWorld {
public:
    explicit BulletWorld(const PhysicsRules& rules)
        : rules(rules),
          configuration(Pools()),
          dispatcher(&configuration),
          contacts(depths, rules.bounceFrom * rules.scale),
          world(&dispatcher, &broadphase, &solver, &configuration) {
        // Bullet looks up the maker by both shapes in their order, so a disc and a box need two
        // entries. Two boxes stay with Bullet's own way.
        for (const auto& [one, other] : {std::pair{CYLINDER_SHAPE_PROXYTYPE, CYLINDER_SHAPE_PROXYTYPE},
                                         {CYLINDER_SHAPE_PROXYTYPE, BOX_SHAPE_PROXYTYPE},
                                         {BOX_SHAPE_PROXYTYPE, CYLINDER_SHAPE_PROXYTYPE}})
            dispatcher.registerCollisionCreateFunc(one, other, &contacts);
        world.setGravity({0, -rules.gravity * rules.scale, 0});
        world.getSolverInfo().m_numIterations = rules.iterations;
        // What overlaps parts slowly without it, too, and it costs a sixth of a step.
        world.getSolverInfo().m_splitImpulse = false;
        world.getSolverInfo().m_restitutionVelocityThreshold = rules.bounceFrom * rules.scale;
    }

    std::unique_ptr<PhysicsDisc> Add(const Disc& disc, Vec3 position, Quaternion rotation) override;
    std::unique_ptr<PhysicsBox> Add(const Box& box, Vec3 position) override;
    void Step(float seconds) override;

private:
    friend class BulletDisc;
    friend class BulletBox;

    const PhysicsRules rules;
    // The order counts: contacts keeps a reference to depths, and world uses the four parts handed
    // to it, so it is made after them and destroyed before them.
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher;
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btGjkEpaPenetrationDepthSolver depths;
    DiscContacts::Maker contacts;
    btDiscreteDynamicsWorld world;
    std::vector<BulletDisc*> discs;
    std::vector<BulletBox*> movers;
};

class BulletBox final : public PhysicsBox {
public:
    // The corners are given as seen from the box's position, while Bullet wants the middle as the
    // body's origin. From {0, 0, 0} to {2, 4, 2} the middle is {1, 2, 1}; put at a height of 3,
    // the body is at 5 times the scale.
    BulletBox(BulletWorld& owner, const PhysicsWorld::Box& box, Vec3 position)
        : owner(owner),
          middle((box.from + box.to) * 0.5f),
          shape(ToBullet((box.to - box.from) * (owner.rules.scale / 2))),
          body(0, nullptr, &shape),
          moves(box.moves) {
        JumpTo(position);
        body.setFriction(box.material.friction);
        body.setRestitution(box.material.restitution);
        // Mass 0 makes a body static. One that moves is turned kinematic before it is added, or
        // the world would file it as static. It must not fall asleep either, as Bullet then no
        // longer works out its speed, which carries what lies on it.
        if (moves) {
            body.setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
            body.setActivationState(DISABLE_DEACTIVATION);
            owner.movers.push_back(this);
        }
        owner.world.addRigidBody(&body);
    }
    ~BulletBox() override {
        owner.world.removeRigidBody(&body);
        std::erase(owner.movers, this);
    }

    Vec3 Position() const override {
        return FromBullet(body.getWorldTransform().getOrigin()) * (1 / owner.rules.scale) - middle;
    }
    Quaternion Rotation() const override { return {}; }

    // The old place stays with Bullet and in before, so that the next step sees the box travel
    // rather than appear.
    void MoveTo(Vec3 position) override {
        body.getWorldTransform().setOrigin(ToBullet((position + middle) * owner.rules.scale));
    }
    void JumpTo(Vec3 position) override {
        MoveTo(position);
        // Bullet takes its speed from where it was.
        body.setInterpolationWorldTransform(body.getWorldTransform());
        before = body.getWorldTransform().getOrigin();
    }
    void SetSolid(bool isSolid) override {
        constexpr int none = btCollisionObject::CF_NO_CONTACT_RESPONSE;
        const int flags = body.getCollisionFlags();
        body.setCollisionFlags(isSolid ? flags & ~none : flags | none);
    }

    bool IsBelow(const btVector3& place) const {
        const btVector3 from = place - body.getWorldTransform().getOrigin();
        const btVector3 half = shape.getHalfExtentsWithMargin();
        return from.y() > half.y() && std::abs(from.x()) < half.x() && std::abs(from.z()) < half.z();
    }
    btVector3 Way() const { return body.getWorldTransform().getOrigin() - before; }
    void EndStep() { before = body.getWorldTransform().getOrigin(); }

private:
    BulletWorld& owner;
    const Vec3 middle;
    btBoxShape shape;
    btRigidBody body;
    const bool moves;
    btVector3 before;
};

class BulletDisc final : public PhysicsDisc {
public:
    BulletDisc(BulletWorld& owner, const PhysicsWorld::Disc& disc, Vec3 position, Quaternion rotation)
        : owner(owner),
          shape(ToBullet(Vec3{disc.radius, disc.height / 2, disc.radius} * owner.rules.scale)),
          body(disc.mass, nullptr, &shape, Inertia(shape, disc.mass)) {
        JumpTo(position, rotation);
        body.setFriction(disc.material.friction);
        body.setRestitution(disc.material.restitution);
        body.setDamping(owner.rules.linearDamping, owner.rules.angularDamping);
        owner.world.addRigidBody(&body);
        owner.discs.push_back(this);
    }
    ~BulletDisc() override {
        owner.world.removeRigidBody(&body);
        std::erase(owner.discs, this);
    }

    Vec3 Position() const override {
        return FromBullet(body.getWorldTransform().getOrigin()) * (1 / owner.rules.scale);
    }
    Quaternion Rotation() const override {
        const btQuaternion turn = body.getWorldTransform().getRotation();
        return {turn.x(), turn.y(), turn.z(), turn.w()};
    }
    void JumpTo(Vec3 position, Quaternion rotation) override {
        const btQuaternion turn(rotation.x, rotation.y, rotation.z, rotation.w);
        Rest(btTransform(turn, ToBullet(position * owner.rules.scale)), {0, 0, 0});
        body.activate();
    }
    // Here at is a place in the world, but Bullet wants it from the body's middle. An impulse
    // doesn't wake a sleeping body, so that comes first.
    void Push(Vec3 impulse, Vec3 at) override {
        body.activate();
        body.applyImpulse(ToBullet(impulse * owner.rules.scale),
                          ToBullet(at * owner.rules.scale) - body.getWorldTransform().getOrigin());
        SlowDown();
    }

    float Hit() const override { return hit; }

    void BeginStep() {
        before = body.getWorldTransform();
        speedBefore = body.getLinearVelocity();
    }
    // The hit is the change of speed that gravity doesn't explain. Falling at 3 and stopped within
    // 1/60 s under a gravity of 10, a disc changes by 3 upwards instead of 0.17 downwards: 3.17.
    // It is taken before Rest overwrites the speed. A Push before the step is already in
    // speedBefore and doesn't count.
    void EndStep(float seconds) {
        hit = 0;
        if (!body.isActive()) return;
        const btVector3 fall = owner.world.getGravity() * seconds;
        hit = (body.getLinearVelocity() - speedBefore - fall).length() / owner.rules.scale;
        if (ComesToRest({0, 0, 0}, seconds)) return;
        for (const BulletBox* mover : owner.movers) {
            if (mover->IsBelow(before.getOrigin()) && ComesToRest(mover->Way(), seconds)) return;
        }
        LieDown(seconds);
        SlowDown();
    }

private:
    static btVector3 Inertia(const btCollisionShape& shape, float mass) {
        btVector3 inertia;
        shape.calculateLocalInertia(mass, inertia);
        return inertia;
    }

    // On ground that went so far in this step.
    bool ComesToRest(const btVector3& way, float seconds) {
        // On still ground way is zero, and a slow enough disc goes back to where the step began,
        // so that small drifts don't add up. On a box that went 0.1 in 0.02 s its speed is
        // compared with 5, and it is moved on by 0.1. Here seconds must not be zero.
        const btVector3 speed = way / seconds;
        if ((body.getLinearVelocity() - speed).length() >= owner.rules.still.speed * owner.rules.scale ||
            body.getAngularVelocity().length() >= owner.rules.still.turn)
            return false;
        btTransform place = before;
        place.setOrigin(place.getOrigin() + way);
        Rest(place, speed);
        return true;
    }
    // On ground of that speed.
    void Rest(const btTransform& place, const btVector3& speed) {
        body.setWorldTransform(place);
        body.setInterpolationWorldTransform(place);
        body.setLinearVelocity(speed);
        body.setInterpolationLinearVelocity(speed);
        body.setAngularVelocity({0, 0, 0});
        body.setInterpolationAngularVelocity({0, 0, 0});
    }
    // Nothing stands on its rim for long.
    void LieDown(float seconds) {
        // The disc's axis. Its cross product with flat is what to turn about, and is as long as
        // the sine of the lean, so the push is strongest on the rim. An axis of {1, 0, 0} gives
        // {0, 0, 1}, which turns it towards {0, 1, 0}.
        const btVector3 up = body.getWorldTransform().getBasis().getColumn(1);
        if (std::abs(up.y()) >= owner.rules.upright.share) return;
        const btVector3 flat(0, up.y() < 0 ? -1.0f : 1.0f, 0);
        body.setAngularVelocity(body.getAngularVelocity() +
                                up.cross(flat) * (owner.rules.upright.turnPerSecond * seconds));
    }
    void SlowDown() {
        const btScalar turn = body.getAngularVelocity().length();
        if (turn > owner.rules.fastestTurn)
            body.setAngularVelocity(body.getAngularVelocity() * (owner.rules.fastestTurn / turn));
    }

    BulletWorld& owner;
    btCylinderShape shape;
    btRigidBody body;
    btTransform before;
    btVector3 speedBefore;
    float hit = 0;
};

std::unique_ptr<PhysicsDisc> BulletWorld::Add(const Disc& disc, Vec3 position, Quaternion rotation) {
    return std::make_unique<BulletDisc>(*this, disc, position, rotation);
}

std::unique_ptr<PhysicsBox> BulletWorld::Add(const Box& box, Vec3 position) {
    return std::make_unique<BulletBox>(*this, box, position);
}

void BulletWorld::Step(float seconds) {
    for (BulletDisc* disc : discs) disc->BeginStep();
    // With 0 substeps Bullet takes one step of just this length, without splitting it or saving up
    // a remainder.
    world.stepSimulation(seconds, 0);
    for (BulletDisc* disc : discs) disc->EndStep(seconds);
    // After the discs, because their EndStep asks for the way that this sets back to zero.
    for (BulletBox* mover : movers) mover->EndStep();
}

}  // namespace

std::unique_ptr<PhysicsWorld> PhysicsWorld::Make(const PhysicsRules& rules) {
    return std::make_unique<BulletWorld>(rules);
}

}  // namespace Engine
