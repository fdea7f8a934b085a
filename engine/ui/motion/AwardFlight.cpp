/*
 * Sends copies of a picture from a point to a meter and reports each one that lands. Launch makes
 * the awards in the meter's canvas, or under its root without one, and starts a Fly routine for
 * each. Fly lets the award appear, waits, and moves it along an arc while it shrinks; Land then
 * ends it and calls back. The awards of one launch share a counter of landings.
 */
#include "engine/ui/motion/AwardFlight.h"

#include <memory>

#include "engine/core/Clock.h"
#include "engine/core/Easing.h"
#include "engine/core/Random.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/motion/Motion.h"

namespace Engine {
namespace {

// The award with index 3 starts 0.15 seconds after the first.
constexpr float apart = 0.05f, rest = 0.2f, flight = 0.5f;
constexpr float sizeAtMeter = 0.55f;
// How far the way bends aside, as a share of its length.
constexpr float bend = 0.3f;

// The way bends towards the middle of the screen, so that it never leaves it.
Vec3 OnArc(Vec3 from, Vec3 to, float middle, float t) {
    const Vec3 way = to - from;
    const bool isAtRight = (from.x + to.x) / 2 > middle;
    // Picks the side of the way that faces the middle. Going straight up by 10 to the right of it,
    // `side` is 0.3 and the corner is shifted by -3, to the left.
    const float side = isAtRight == (way.y > 0) ? bend : -bend;
    const Vec3 corner = from + way * 0.5f + Vec3(-way.y, way.x) * side;
    // A quadratic curve that the corner pulls without being on it: halfway it is aside by half the
    // bend.
    return Mix(Mix(from, corner, t), Mix(corner, to, t), t);
}

}  // namespace

void AwardFlight::Launch(Name picture, Vec3 from, SceneObject& meter, int count,
                         std::function<void(int landed)> whenLanded) {
    const Canvas* canvas = meter.GetInParents<Canvas>();
    SceneObject& layer = canvas ? canvas->Object() : meter.Root();
    const Template<AwardFlight> looks("kit/AwardFlight");
    // Shared, since each award holds its own copy of whenThere but all have to count together.
    auto landed = std::make_shared<int>(0);
    const auto whenThere = [landed, whenLanded = std::move(whenLanded)] {
        ++*landed;
        if (whenLanded) whenLanded(*landed);
    };
    for (int i = 0; i < count; ++i) {
        AwardFlight& award = looks.Make(&layer);
        if (award.picture) award.picture->SetSprite(picture);
        award.Object().SetPosition(from);
        if (count > 1) {
            // A handful lies side by side.
            Random& random = Randoms::Current().decoration;
            // Scattered up to 0.7 of the award's width to each side; a single one stays right at
            // the start.
            const float reach = UiRect::Of(award.Object())->Size().x * 0.7f;
            award.Object().SetLocalPosition(award.Object().LocalPosition() +
                                            Vec3(random.Float(-reach, reach), random.Float(-reach, reach)));
        }
        award.Start(award.Fly({meter, meter.Position(), whenThere}, static_cast<float>(i) * apart));
    }
}

Routine AwardFlight::Fly(Goal goal, float delay) {
    Motion::Appear(Object(), delay);
    co_await Seconds(delay + Motion::appearSeconds + rest);
    const Vec3 from = Object().Position();
    const float middle = Object().Parent()->Position().x;
    for (float time = 0; time < flight;) {
        co_await NextFrame();
        time += Clock::Current().DeltaSeconds();
        // The meter may move during the flight, so the goal follows it; once it is gone, its last
        // place remains the goal.
        if (goal.meter) goal.place = goal.meter->Position();
        // Starts slowly and gathers speed; the shrinking follows the same share.
        const float share = Ease(Easing::InQuad, time / flight);
        Object().SetPosition(OnArc(from, goal.place, middle, share));
        const float size = Mix(1.0f, sizeAtMeter, share);
        Object().SetLocalScale({size, size, 1});
    }
    Land(goal);
}

void AwardFlight::Land(const Goal& goal) {
    if (goal.meter) Motion::Squash(*goal.meter);
    if (sparkles) {
        // Made beside the award, not below it, so that it outlives the award. It is destroyed when
        // its last particles can have ended.
        ParticleSystem& burst = sparkles.Make(Object().Parent());
        burst.Object().SetPosition(goal.place);
        burst.After(burst.MainDuration() + burst.LongestLife(), [&burst] { burst.Object().Destroy(); });
    }
    Object().Destroy();
    goal.whenThere();
}

}  // namespace Engine
