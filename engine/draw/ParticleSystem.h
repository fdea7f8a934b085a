#pragma once

#include <vector>

#include "engine/core/Curve.h"
#include "engine/core/Name.h"
#include "engine/core/Random.h"
#include "engine/draw/ParticleTarget.h"
#include "engine/draw/Stage.h"
#include "engine/scene/Looks.h"

namespace Engine {

// Many small pictures that are thrown out, fly for a while and are gone: shards, sparks, confetti, smoke.
// What lies below its object and throws particles too belongs to the same effect. A ParticleTarget beside it
// leads them somewhere.
//
// All lengths are in units of its object's own space, so an effect grows with its object, and the same fields
// serve the world and the interface. Curves over the system's time run from 0 to 1 along its duration, curves
// over a particle's life from 0 to 1 along that.
class ParticleSystem : public Drawable, public HasColor {
public:
    static auto Fields() {
        return Drawable::Fields() +
               Members<&ParticleSystem::sprites, &ParticleSystem::duration, &ParticleSystem::loop,
                       &ParticleSystem::startDelay, &ParticleSystem::playsAtOnce, &ParticleSystem::unscaled,
                       &ParticleSystem::rate, &ParticleSystem::bursts, &ParticleSystem::life,
                       &ParticleSystem::shape, &ParticleSystem::extent, &ParticleSystem::direction,
                       &ParticleSystem::spread, &ParticleSystem::staysBehind, &ParticleSystem::speed,
                       &ParticleSystem::drag, &ParticleSystem::gravity, &ParticleSystem::size,
                       &ParticleSystem::stretch, &ParticleSystem::sizeOverLife, &ParticleSystem::rotation,
                       &ParticleSystem::spin, &ParticleSystem::tumble, &ParticleSystem::facesWay,
                       &ParticleSystem::color, &ParticleSystem::colorOverLife, &ParticleSystem::tint,
                       &ParticleSystem::additive>();
    }
    static auto Operations() {
        return Members<&ParticleSystem::Play, &ParticleSystem::Stop, &ParticleSystem::CleanAll,
                       &ParticleSystem::UpdateBursts>();
    }

    struct Burst {
        static auto Fields() {
            return Members<&Burst::time, &Burst::count, &Burst::times, &Burst::interval>();
        }

        float time = 0;
        MinMaxCurve count = 10;
        int times = 1;
        float interval = 0.1f;
    };
    enum class Shape { Point, Disc, Ring, Box };

    // Begins to throw; while it does already, nothing changes.
    void Play();
    // What flies goes on.
    void Stop();
    // Nothing flies any more.
    void CleanAll();
    // From the next time on, each burst comes so often.
    void UpdateBursts(int times);
    // Whether anything flies or will.
    bool IsPlaying() const { return IsEmitting() || !thrown.way.empty() || !thrown.particles.empty(); }
    // Whether there is more to throw.
    bool IsEmitting() const { return emitting; }

    float MainDuration() const { return duration; }
    float StartDelay() const { return startDelay; }
    float LongestLife() const { return life.Largest(); }

    // --- When. In seconds, on the game's time or the real one.

    float duration = 1;
    bool loop = false;
    float startDelay = 0;
    bool playsAtOnce = true;  // whenever it comes into play
    bool unscaled = false;

    MinMaxCurve rate = 0;  // a second
    std::vector<Burst> bursts;
    MinMaxCurve life = 1;

    // --- Where and whither

    Shape shape = Shape::Point;
    Vec2 extent;              // from the middle
    float direction = 90;     // in degrees; 0 is to the right, 90 up
    float spread = 360;       // all round, what starts beside the middle flies away from it
    bool staysBehind = true;  // when the object moves on
    MinMaxCurve speed = 1;
    float drag = 0;  // the share of its speed that a particle loses a second, at first
    Vec2 gravity;

    // --- Looks

    std::vector<Name> sprites;  // each takes one of these
    MinMaxCurve size = 1;       // of its longer side
    Vec2 stretch{1, 1};
    Curve sizeOverLife;
    MinMaxCurve rotation = 0;  // in degrees
    MinMaxCurve spin = 0;      // in degrees a second
    MinMaxCurve tumble = 0;    // the same, about its upright axis, as paper falls
    bool facesWay = false;     // its upper end goes ahead
    MinMaxColor color;
    Gradient colorOverLife;
    Color tint;  // of all
    bool additive = false;

    Color GetColor() const override { return tint; }
    void SetColor(Color newColor) override { tint = newColor; }

    void Draw(DrawList& list) const override;
    void WhenEnabled() override;
    void LateInFrame() override;
    void WhenDisabled() override;

private:
    // As it was born; where it is and how it looks follow from its age.
    struct Particle {
        double birth = 0;
        float life = 0;
        Name sprite;
        Vec3 origin;
        Vec2 velocity, gravity;
        float size = 1, rotation = 0, spin = 0, tumble = 0;
        Color color;
        float chance = 0;
        std::uint32_t number = 0;
    };

    // Where it stood, at a time since its start.
    struct Moment {
        double time = 0;
        Placement place;
    };
    // What follows from where it stood when. A game that nobody watches doesn't reckon it.
    struct Thrown {
        std::vector<Moment> way;  // on which nothing was thrown yet
        double wayOver = 0;       // when its beginning no longer matters
        Moment last;              // before it; below 0 before the first time
        double owed = 0;          // the part of a particle that is due already
        std::vector<Particle> particles;
        double nextEnd = 0;  // of a particle; not before
        std::uint32_t count = 0;
        Random random{0};
    };

    double Now() const;
    // Leaves out what would have been thrown up to a time since the start.
    void Skip(double until) const;
    // Throws what is due, and tells how many have come to their end.
    std::size_t BringUpToDate() const;
    void ThrowUntil(const Moment& next) const;
    void Bear(double at, const Moment& next) const;
    std::size_t EraseThoseOver() const;
    void DrawOne(DrawList& list, const Particle& particle, float age) const;

    bool emitting = false;
    double start = 0;
    mutable Thrown thrown;
    Handle<ParticleTarget> target;
};

}  // namespace Engine
