#pragma once

#include "engine/core/Curve.h"
#include "engine/scene/DataEvent.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Beside a ParticleSystem: what it throws flies to a target, as coins do that are won, and has hit it at the
// end of its life. The target may move meanwhile.
class ParticleTarget : public Component {
public:
    static auto Fields() {
        using Self = ParticleTarget;
        return Members<&Self::target, &Self::delay, &Self::way, &Self::swerveX, &Self::swerveY, &Self::noise,
                       &Self::noiseOverLife, &Self::onFirstHit, &Self::onLastHit, &Self::onHit>();
    }

    Handle<SceneObject> target;
    // Of each particle, from its birth until it sets out. In seconds.
    float delay = 0;
    // From where it was born, 0, to the target, 1; and what it strays from there, in the world's units. Over
    // the time that it flies.
    MinMaxCurve way = Curve::Straight({{0, 0}, {1, 1}});
    Curve swerveX, swerveY;
    Vec2 noise;
    Curve noiseOverLife;
    // By the first particle, by the last as soon as no other will follow, and by each.
    DataEvent onFirstHit, onLastHit, onHit;

    // Of a particle, which is told apart by its number.
    struct Flight {
        Vec3 origin;
        float age = 0, life = 0;
        // Chooses between two ways.
        float chance = 0;
        std::uint32_t number = 0;
    };
    Vec3 PlaceOf(const Flight& flight) const;

    void Begin() { hits = 0; }
    // So many more. No other follows if they are the last, which may be known only later.
    void Hit(std::size_t count, bool areLast);

private:
    std::size_t hits = 0;
};

}  // namespace Engine
