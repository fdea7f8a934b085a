/*
 * Gives Bullet the contacts of pairs with a disc. The Maker builds one DiscContacts for a pair,
 * with a manifold that it holds as long as it lives. In a step processCollision works out how far
 * the two may close in, then either reckons contacts with DiscPair or DiscOnBox and hands them to
 * Keep, or leaves steep leans to Bullet's general way. Which of the two filled the manifold last
 * is remembered, since their contacts must not mix.
 */
#include "engine/physics/DiscContacts.h"

#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletDynamics/Dynamics/btRigidBody.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/physics/DiscGeometry.h"

namespace Engine {

namespace {

// A pair at rest doesn't close in at all; without this, a tiny gap would end its contacts.
constexpr btScalar leastReach = 0.01f;

const btRigidBody& BodyOf(const btCollisionObjectWrapper& wrapper) {
    return *btRigidBody::upcast(wrapper.getCollisionObject());
}

// Whether the plane of one of its faces parts a disc from something else.
template <class Other>
bool IsParted(const Disc& disc, const Other& other, const btVector3& middle, btScalar reach) {
    return std::abs((middle - disc.middle).dot(disc.axis)) > disc.half + other.Extent(disc.axis) + reach;
}

bool IsDisc(const btCollisionObjectWrapper& body) {
    return body.getCollisionShape()->getShapeType() == CYLINDER_SHAPE_PROXYTYPE;
}

}  // namespace

btCollisionAlgorithm* DiscContacts::Maker::CreateCollisionAlgorithm(
    btCollisionAlgorithmConstructionInfo& info, const btCollisionObjectWrapper* first,
    const btCollisionObjectWrapper* second) {
    btPersistentManifold* manifold =
        info.m_dispatcher1->getNewManifold(first->getCollisionObject(), second->getCollisionObject());
    void* memory = info.m_dispatcher1->allocateCollisionAlgorithm(sizeof(DiscContacts));
    return new (memory) DiscContacts(*manifold, info, first, second, depths, bounceFrom);
}

DiscContacts::DiscContacts(btPersistentManifold& manifold, const btCollisionAlgorithmConstructionInfo& info,
                           const btCollisionObjectWrapper* first, const btCollisionObjectWrapper* second,
                           btConvexPenetrationDepthSolver& depths, btScalar bounceFrom)
    : btConvexConvexAlgorithm(&manifold, info, first, second, &depths, 0, 0),
      manifold(manifold),
      bounceFrom(bounceFrom) {}

// The base class was handed the manifold and doesn't count it as its own, so it has to be given
// back here.
DiscContacts::~DiscContacts() { m_dispatcher->releaseManifold(&manifold); }

void DiscContacts::processCollision(const btCollisionObjectWrapper* first,
                                    const btCollisionObjectWrapper* second, const btDispatcherInfo& info,
                                    btManifoldResult* result) {
    const btRigidBody &one = BodyOf(*first), &other = BodyOf(*second);
    // From how far away it counts: nothing may be jumped over.
    const btVector3 speed = one.getLinearVelocity() - other.getLinearVelocity();
    // What counts is how fast the first body nears the second. At 6, without spin, a step of 1/60
    // s gives 0.1; below 0.6 leastReach takes over.
    const btScalar spins = one.getAngularVelocity().length() + other.getAngularVelocity().length();
    const auto reach = [&](const btVector3& towardsSecond) {
        return std::max(leastReach, info.m_timeStep * (speed.dot(towardsSecond) + spins));
    };
    btScalar farthest = 0;
    bool isParted = false;
    if (IsDisc(*first) && IsDisc(*second)) {
        const Disc a(*first), b(*second);
        if (std::abs(a.axis.dot(b.axis)) >= 0.9f) {
            const DiscPair pair(a, b);
            return Keep(pair.Contacts(reach(pair.Normal()), reach(pair.Towards())));
        }
        farthest = reach((b.middle - a.middle).normalized());
        isParted = IsParted(a, b, b.middle, farthest) || IsParted(b, a, a.middle, farthest);
    } else {
        // DiscOnBox tells its directions from the box to the disc. This turns them round if the
        // box comes first: normals must point to the first body, while reaches are asked for
        // towards the second.
        const btScalar fromBox = IsDisc(*first) ? 1 : -1;
        const Disc disc(IsDisc(*first) ? *first : *second);
        const Box box(IsDisc(*first) ? *second : *first);
        if (std::abs(disc.axis.y()) >= 0.35f) {
            const DiscOnBox pair(disc, box);
            return Keep(pair.Contacts(reach(DiscOnBox::Up() * -fromBox), reach(pair.Outwards() * -fromBox)),
                        fromBox);
        }
        farthest =
            std::max(reach(DiscOnBox::Up() * -fromBox), reach(DiscOnBox(disc, box).Outwards() * -fromBox));
        isParted = IsParted(disc, box, box.Middle(), farthest);
    }
    // Bullet gathers its contacts over several steps, so its own stay in place; those from Keep
    // must go before it starts.
    if (!isLeftToBullet || isParted) manifold.clearManifold();
    isLeftToBullet = true;
    if (isParted) return;
    manifold.setContactBreakingThreshold(farthest);
    btConvexConvexAlgorithm::processCollision(first, second, info, result);
    // The base class does this only for a manifold of its own. It drops points that have moved
    // apart.
    result->refreshContactPoints();
}

void DiscContacts::Keep(const ContactsFound& found, btScalar towardsFirst) {
    const btRigidBody& first = *btRigidBody::upcast(manifold.getBody0());
    const btRigidBody& second = *btRigidBody::upcast(manifold.getBody1());
    // The numbers in m_index0 mean something here only if Keep wrote them; after Bullet they would
    // match by chance.
    if (std::exchange(isLeftToBullet, false)) manifold.clearManifold();
    struct Carried {
        int number;
        btScalar impulse, aside, along;
    };
    std::array<Carried, MANIFOLD_CACHE_SIZE> before;
    const auto end = before.begin() + manifold.getNumContacts();
    for (int i = 0; i < manifold.getNumContacts(); ++i) {
        const btManifoldPoint& old = manifold.getContactPoint(i);
        before[i] = {old.m_index0, old.m_appliedImpulse, old.m_appliedImpulseLateral1,
                     old.m_appliedImpulseLateral2};
    }

    manifold.setNumContacts(static_cast<int>(found.Count()));
    int i = 0;
    for (const Contact& contact : found) {
        btManifoldPoint& point = manifold.getContactPoint(i++);
        const btVector3 normal = contact.normal * towardsFirst;
        // The local points stay zero, as the world points are set directly. With a distance of
        // -0.2, a normal upwards and a place at height 1, A gets 0.9 and B 1.1.
        point = btManifoldPoint({0, 0, 0}, {0, 0, 0}, normal, contact.distance);
        point.m_index0 = contact.number;
        point.m_positionWorldOnA = contact.place + normal * (contact.distance / 2);
        point.m_positionWorldOnB = contact.place - normal * (contact.distance / 2);
        point.m_combinedFriction = first.getFriction() * second.getFriction();
        point.m_combinedRestitution = first.getRestitution() * second.getRestitution();
        // Bullet lets a gap be closed just within the step: 0.05 in 1/60 s allows a speed of 3,
        // and whatever is faster gets braked before it touches. Without the gap it counts as an
        // impact now.
        const btVector3 speed =
            first.getVelocityInLocalPoint(contact.place - first.getWorldTransform().getOrigin()) -
            second.getVelocityInLocalPoint(contact.place - second.getWorldTransform().getOrigin());
        // Or it would be slowed down on its way, and never bounce.
        if (-speed.dot(normal) > bounceFrom) point.setDistance(std::min(contact.distance, btScalar(0)));
        // The solver starts from what the same place carried in the last step; a new place starts
        // from zero.
        const auto old = std::find_if(before.begin(), end,
                                      [&](const Carried& other) { return other.number == contact.number; });
        if (old == end) continue;
        point.m_appliedImpulse = old->impulse;
        point.m_appliedImpulseLateral1 = old->aside;
        point.m_appliedImpulseLateral2 = old->along;
    }
}

}  // namespace Engine
