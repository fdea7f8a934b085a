#pragma once

#include <BulletCollision/CollisionDispatch/btConvexConvexAlgorithm.h>

namespace Engine {

class ContactsFound;

// Where discs touch each other and upright boxes. Bullet finds contacts of any two shapes one by one and
// keeps them for a while, and piles of flat discs never come to rest on them. Here all contacts of a pair are
// reckoned anew from its planes and outlines; only what leans steeply is left to Bullet.
class DiscContacts final : public btConvexConvexAlgorithm {
public:
    // For all pairs in which a disc takes part.
    class Maker final : public btCollisionAlgorithmCreateFunc {
    public:
        Maker(btConvexPenetrationDepthSolver& depths, btScalar bounceFrom)
            : depths(depths),
              bounceFrom(bounceFrom) {}
        btCollisionAlgorithm* CreateCollisionAlgorithm(btCollisionAlgorithmConstructionInfo& info,
                                                       const btCollisionObjectWrapper* first,
                                                       const btCollisionObjectWrapper* second) override;

    private:
        btConvexPenetrationDepthSolver& depths;
        btScalar bounceFrom;
    };

    ~DiscContacts() override;

    void processCollision(const btCollisionObjectWrapper* first, const btCollisionObjectWrapper* second,
                          const btDispatcherInfo& info, btManifoldResult* result) override;
    void getAllContactManifolds(btManifoldArray& manifolds) override { manifolds.push_back(&manifold); }

private:
    DiscContacts(btPersistentManifold& manifold, const btCollisionAlgorithmConstructionInfo& info,
                 const btCollisionObjectWrapper* first, const btCollisionObjectWrapper* second,
                 btConvexPenetrationDepthSolver& depths, btScalar bounceFrom);

    // Takes them in place of those before. Their normals point to the first body, or away from it.
    void Keep(const ContactsFound& found, btScalar towardsFirst = 1);

    btPersistentManifold& manifold;
    btScalar bounceFrom;
    bool isLeftToBullet = false;
};

}  // namespace Engine
