/*
 * Leads particles from their birthplace to a target that may move, reckoning each place anew from
 * the particle's age, and counts hits to tell the first and the last from the others.
 */
#include "engine/draw/ParticleTarget.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Noise.h"

namespace Engine {
namespace {

float Of(const Curve& curve, float time, float otherwise) {
    return curve.Keys().empty() ? otherwise : curve.At(time);
}

}  // namespace

Vec3 ParticleTarget::PlaceOf(const Flight& flight) const {
    if (!target) return flight.origin;
    const float flown = flight.age - delay, whole = flight.life - delay;
    // Below 0 during the delay, so the clamp keeps it at the start. With a delay of 1 and a life
    // of 3, age 2 gives 0.5.
    const float share = whole > 0 ? Clamp01(flown / whole) : 0;
    Vec3 place = Mix(flight.origin, target->Position(), way.At(share, flight.chance));
    place.x += Of(swerveX, share, 0);
    place.y += Of(swerveY, share, 0);
    if (noise == Vec2()) return place;
    const auto now = static_cast<float>(Clock::Current().ScaledSeconds());
    const float strength = Of(noiseOverLife, flight.age / flight.life, 1);
    const float strayed = (2 * PerlinNoise(now, static_cast<float>(flight.number % 1000)) - 1) * strength;
    return place + Vec3{noise.x * strayed, noise.y * strayed, 0};
}

void ParticleTarget::Hit(std::size_t count, bool areLast) {
    for (std::size_t i = 0; i < count; ++i) {
        if (hits++ == 0) onFirstHit();
        onHit();
    }
    // Back to 0, so the next hit is a first one again. A call with a count of 0 can still close a
    // series begun earlier.
    if (areLast && std::exchange(hits, 0) > 0) onLastHit();
}

}  // namespace Engine
