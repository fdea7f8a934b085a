/*
 * Throws particles and draws them by the time since their birth. LateInFrame notes in `thrown.way`
 * when and where the system was; BringUpToDate later walks through these moments, and ThrowUntil
 * bears what was due since the one before. Without a target this waits for Draw or the next Play.
 * Draw is const and still changes `thrown`. Moments count from `start` but births go by Now, so
 * old particles fly on when a new run begins.
 */
#include "engine/draw/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Clock.h"

namespace Engine {
namespace {

Vec2 Towards(float degrees) {
    const float angle = degrees * pi / 180;
    return {std::cos(angle), std::sin(angle)};
}

// How far along its duration something happens that goes round and round.
float ShareOf(double at, float duration) {
    if (duration <= 0) return 0;
    return static_cast<float>(at < duration ? at : std::fmod(at, duration)) / duration;
}

}  // namespace

double ParticleSystem::Now() const {
    const Clock& clock = Clock::Current();
    return std::chrono::duration<double>(unscaled ? clock.Unscaled() : clock.Scaled()).count();
}

void ParticleSystem::Play() {
    for (ParticleSystem* part : Object().GetAllInChildren<ParticleSystem>()) {
        if (part->emitting || !part->IsInPlay()) continue;
        // Throws what is left of the run before while `start` still belongs to it; later its
        // moments would be counted from the wrong time.
        part->BringUpToDate();
        part->emitting = true;
        part->start = part->Now() + part->startDelay;
        // Below 0 means no moment yet: a burst at 0 still lies after it, and Bear knows that there
        // is no earlier place.
        part->thrown.last.time = -1;
        part->thrown.owed = 0;
        part->thrown.random.Seed(Randoms::Current().decoration.Next());
        if (part->target) part->target->Begin();
    }
}

void ParticleSystem::Stop() {
    for (ParticleSystem* part : Object().GetAllInChildren<ParticleSystem>()) part->emitting = false;
}

void ParticleSystem::CleanAll() {
    // Gives up the moments not thrown yet, or the next BringUpToDate would fill the emptied system
    // again.
    Skip(std::numeric_limits<double>::infinity());
    thrown.particles.clear();
    if (target) target->Begin();
}

void ParticleSystem::UpdateBursts(int times) {
    for (Burst& burst : bursts) burst.times = times;
}

void ParticleSystem::WhenEnabled() {
    Drawable::WhenEnabled();
    // Must come before Play, which calls the target's Begin.
    target = Get<ParticleTarget>();
    if (playsAtOnce) Play();
}

void ParticleSystem::WhenDisabled() {
    Drawable::WhenDisabled();
    emitting = false;
    CleanAll();
}

// Last in the frame, so that what was played and then put in its place starts there.
void ParticleSystem::LateInFrame() {
    if (!IsPlaying() && !target) return;
    const double time = Now() - start;
    if (emitting && time >= 0) {
        const bool needsPlace = staysBehind || target;
        if (thrown.way.empty()) thrown.wayOver = time + 2 * LongestLife();
        thrown.way.push_back({time, needsPlace ? Object().WorldPlacement() : Placement{}});
        // The first moment past the end is still noted: with a duration of 1 and frames at 0.95
        // and 1.05, ThrowUntil can throw what is due up to 1.
        emitting = loop || time < duration;
    }
    // With a target, particles are thrown and counted here whether or not they are drawn, as it is
    // told how many are over.
    if (target) {
        const std::size_t over = BringUpToDate();
        target->Hit(over, !IsPlaying());
    } else if (time > thrown.wayOver) {
        // What was thrown there would be gone by now.
        Skip(time - LongestLife());
        // With a longest life of 2 and a first moment at 10, this is reached just after 14, drops
        // moments up to about 12 and waits until 16. So the list stays bounded while nothing is
        // drawn.
        thrown.wayOver = time + LongestLife();
    }
}

std::size_t ParticleSystem::EraseThoseOver() const {
    const double now = Now();
    // No particle ends before `nextEnd`, as Bear lowers it for each birth; until then there is
    // nothing to look through.
    if (now < thrown.nextEnd) return 0;
    thrown.nextEnd = std::numeric_limits<double>::infinity();
    return std::erase_if(thrown.particles, [&](const Particle& particle) {
        const double end = particle.birth + particle.life;
        if (now >= end) return true;
        thrown.nextEnd = std::min(thrown.nextEnd, end);
        return false;
    });
}

// --- Throwing

void ParticleSystem::Skip(double until) const {
    const auto next =
        std::ranges::find_if(thrown.way, [&](const Moment& moment) { return moment.time > until; });
    if (next == thrown.way.begin()) return;
    thrown.last = *std::prev(next);
    thrown.way.erase(thrown.way.begin(), next);
}

std::size_t ParticleSystem::BringUpToDate() const {
    // Erases first: a particle that is born already over stays until the next call, which counts
    // it, and Draw passes over it.
    const std::size_t over = EraseThoseOver();
    for (const Moment& moment : thrown.way) {
        ThrowUntil(moment);
        thrown.last = moment;
    }
    thrown.way.clear();
    return over;
}

void ParticleSystem::ThrowUntil(const Moment& next) const {
    // A step covers the time after `from` up to and including `end`, so a burst on the border is
    // thrown once. With a duration of 2, a burst at 0.5 and a step from 4.4 to 4.6, two rounds
    // have passed and it falls at 4.5; the one before, at 2.5, is too early.
    const double from = thrown.last.time, end = loop ? next.time : std::min<double>(next.time, duration);
    for (const Burst& burst : bursts) {
        for (int i = 0; i < burst.times; ++i) {
            const double first = burst.time + i * static_cast<double>(burst.interval);
            const double rounds = loop && duration > 0 ? std::floor((end - first) / duration) : 0;
            // Seldom more than one: a frame is shorter than a round.
            for (double at = first + rounds * duration; at > from && at >= first && at <= end;
                 at -= duration) {
                const int count = static_cast<int>(
                    std::lround(burst.count.At(ShareOf(at, duration), thrown.random.Float())));
                for (int n = 0; n < count; ++n) Bear(at, next);
                if (!loop || duration <= 0) break;
            }
        }
    }

    const double begin = std::max(from, 0.0);
    thrown.owed += rate.At(ShareOf(end, duration), thrown.random.Float()) * (end - begin);
    // The fraction is carried over: at 50 a second and steps of 0.03, 1.5 are due, one is thrown,
    // and the next step has 2. These are spread over the step, at a quarter and at three quarters
    // of it.
    const int due = static_cast<int>(thrown.owed);
    for (int n = 0; n < due; ++n) Bear(begin + (end - begin) * (n + 0.5) / due, next);
    thrown.owed -= due;
}

void ParticleSystem::Bear(double at, const Moment& next) const {
    // More at once is a mistake in the data, and must not stop the game.
    if (thrown.particles.size() >= 2000) return;
    Random& random = thrown.random;
    const float share = ShareOf(at, duration);
    const auto draw = [&](const MinMaxCurve& curve) { return curve.At(share, random.Float()); };

    Vec2 offset;
    if (shape == Shape::Box) offset = Vec2{random.Float(-1, 1), random.Float(-1, 1)} * extent;
    // The square root spreads them evenly over the area: a quarter of them lands within half the
    // extent.
    if (shape == Shape::Disc) offset = Towards(random.Float(0, 360)) * extent * std::sqrt(random.Float());
    if (shape == Shape::Ring) offset = Towards(random.Float(0, 360)) * extent;
    const bool fliesOutwards = spread >= 360 && offset.Length() > 0;
    const Vec2 way =
        fliesOutwards ? offset / offset.Length() : Towards(direction + (random.Float() - 0.5f) * spread);

    Particle& born = thrown.particles.emplace_back();
    born.birth = start + at;
    born.life = draw(life);
    thrown.nextEnd = std::min(thrown.nextEnd, born.birth + born.life);
    born.velocity = way * draw(speed);
    born.size = draw(size);
    born.rotation = draw(rotation);
    born.spin = draw(spin);
    born.tumble = draw(tumble);
    born.color = color.At(share, random.Float());
    born.gravity = gravity;
    born.origin = offset;
    born.number = ++thrown.count;
    born.chance = target ? random.Float() : 0;
    if (!sprites.empty()) born.sprite = sprites[random.Int(static_cast<int>(sprites.size()))];
    if (!staysBehind && !target) return;

    // From now on it flies in the world. One that moves throws along its way, not only where the frames find
    // it.
    const Moment& last = thrown.last;
    // Born at 2.025 between frames at 2 and 2.1, it starts a quarter of the way along. Without an
    // earlier moment it starts at the newer place.
    const double passed =
        last.time < 0 || next.time <= last.time ? 1 : (at - last.time) / (next.time - last.time);
    const Placement& place = next.place;
    born.origin = Mix(last.place.origin, place.origin, static_cast<float>(passed)) + place.Direction(offset);
    born.velocity = place.Direction(born.velocity).Flat();
    // Scaled but not turned, so that it pulls the same way in the world however the object is
    // turned.
    born.gravity = born.gravity * place.up.Length();
    born.size *= place.up.Length();
    born.rotation += std::atan2(place.right.y, place.right.x) * 180 / pi;
}

// --- Flying

void ParticleSystem::Draw(DrawList& list) const {
    BringUpToDate();
    const double now = Now();
    for (const Particle& particle : thrown.particles) {
        const auto age = static_cast<float>(now - particle.birth);
        if (age >= 0 && age < particle.life && !particle.sprite.Empty()) DrawOne(list, particle, age);
    }
}

void ParticleSystem::DrawOne(DrawList& list, const Particle& particle, float age) const {
    const float share = age / particle.life;
    const float slowing = std::exp(-drag * age);
    // The way flown while drag slows it: with drag 2 and age 1, about 0.43 of the velocity instead
    // of all of it. What gravity adds isn't slowed.
    const float flown = drag > 0 ? (1 - slowing) / drag : age;
    const Vec2 way = particle.velocity * flown + particle.gravity * (age * age / 2);
    float angle = particle.rotation + particle.spin * age;
    if (facesWay) {
        const Vec2 speedNow = particle.velocity * slowing + particle.gravity * age;
        // Pictures count as pointing upwards, so one that flies straight up, at 90 degrees, gets
        // no extra turn.
        angle += std::atan2(speedNow.y, speedNow.x) * 180 / pi - 90;
    }
    const Sprite& picture = Sprites::Current().Get(particle.sprite);
    const float grown = sizeOverLife.Keys().empty() ? 1 : sizeOverLife.At(share);
    // The longer side gets the particle's size: at size 2, a picture of 64 by 32 becomes 2 by 1.
    const float scale = particle.size * grown / std::max(picture.size.x, picture.size.y);
    // Runs between 1 and -1, narrowing and then mirroring the picture as if it turned about its
    // upright axis.
    const float turned = std::cos(particle.tumble * age * pi / 180);
    const Vec2 right = Towards(angle);

    Placement place;
    place.right = right * (scale * stretch.x * turned);
    place.up = Vec2{-right.y, right.x} * (scale * stretch.y);
    place.origin = particle.origin + Vec3(way);
    if (target) {
        place.origin =
            target->PlaceOf({particle.origin, age, particle.life, particle.chance, particle.number});
    } else if (!staysBehind)
        place = Object().WorldPlacement() * place;
    // Puts the pivot on the origin, which is also what the picture turns about.
    const Vec2 corner = picture.size * picture.pivot * -1;
    list.AddPicture(place, {corner.x, corner.y, picture.size.x, picture.size.y}, picture,
                    {particle.color * colorOverLife.At(share) * tint, additive});
}

}  // namespace Engine
