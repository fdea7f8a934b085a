#pragma once

#include <memory>
#include <vector>

#include "engine/core/Event.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class SolidBody;

// Lets the solid bodies below its object fall and push each other.
class PhysicsSpace : public Component {
public:
    static auto Fields() { return Members<&PhysicsSpace::rules, &PhysicsSpace::pace>(); }

    // How many times as fast as life all of it goes; 0 stops it. What moves fast still takes small steps.
    int pace = 1;

    // Before each step, with its length in seconds, and after it.
    Event<float> stepping;
    Event<> stepped;

    void EveryFixedStep() override;
    void EveryFrame() override;

private:
    friend class SolidBody;
    PhysicsWorld& World();

    PhysicsRules rules;
    std::unique_ptr<PhysicsWorld> world;
    std::vector<SolidBody*> bodies;
};

// A body in the space above it. Its object follows it, smoothly between two steps.
class SolidBody : public Component {
public:
    // Where it really is.
    Vec3 Place() const { return Body().Position(); }
    Quaternion Turn() const { return Body().Rotation(); }

    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    PhysicsSpace& Space() const { return *space; }
    PhysicsWorld& World() const { return space->World(); }
    // It was set down elsewhere, and doesn't glide there.
    void ShowAtOnce();

private:
    friend class PhysicsSpace;
    struct Seen {
        Vec3 place;
        Quaternion turn;
    };

    void Remember() { before = {Place(), Turn()}; }
    virtual void Enter() = 0;
    virtual void Leave() = 0;
    virtual const PhysicsBody& Body() const = 0;
    void Show(float share);

    Handle<PhysicsSpace> space;
    Seen before;
};

// Falls, slides and comes to rest.
class SolidDisc : public SolidBody {
public:
    static auto Fields() {
        using Self = SolidDisc;
        return Members<&Self::radius, &Self::height, &Self::mass, &Self::material>();
    }

    float radius = 1, height = 1, mass = 1;
    PhysicsMaterial material;

    // See PhysicsDisc.
    void JumpTo(Vec3 place, Quaternion turn) { body->JumpTo(place, turn), ShowAtOnce(); }
    void Push(Vec3 impulse, Vec3 at) { body->Push(impulse, at); }
    float Hit() const { return body->Hit(); }

private:
    void Enter() override;
    void Leave() override { body.reset(); }
    const PhysicsBody& Body() const override { return *body; }

    std::unique_ptr<PhysicsDisc> body;
};

// Stands in the way of others, or moves and pushes them.
class SolidBox : public SolidBody {
public:
    static auto Fields() {
        using Self = SolidBox;
        return Members<&Self::from, &Self::to, &Self::material, &Self::moves>();
    }

    // Two of its corners, seen from its object.
    Vec3 from, to{1, 1, 1};
    PhysicsMaterial material;
    bool moves = false;

    // See PhysicsBox.
    void MoveTo(Vec3 place) { body->MoveTo(place); }
    void JumpTo(Vec3 place) { body->JumpTo(place), ShowAtOnce(); }
    void SetSolid(bool isSolid) { body->SetSolid(isSolid); }

private:
    void Enter() override;
    void Leave() override { body.reset(); }
    const PhysicsBody& Body() const override { return *body; }

    std::unique_ptr<PhysicsBox> body;
};

}  // namespace Engine
