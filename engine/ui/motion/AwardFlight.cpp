#include "engine/ui/motion/AwardFlight.h"

#include <cmath>
#include <memory>

#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/motion/Motion.h"

namespace Engine {
namespace {

constexpr float apart = 0.05f, rest = 0.2f, flight = 0.5f;
constexpr float sizeAtMeter = 0.55f;
// How far the way bends aside, as a share of its length.
constexpr float bend = 0.3f;
constexpr float sparkleSeconds = 0.35f;
// They come out from behind the meter's edge.
constexpr float sparklesFrom = 46, sparklesTo = 110;

// It rises first and then turns aside.
Vec3 OnArc(Vec3 from, Vec3 to, float t) {
    const Vec3 way = to - from;
    const float side = way.x < 0 ? -bend : bend;
    const Vec3 corner = from + way * 0.5f + Vec3(-way.y, way.x) * side;
    return Mix(Mix(from, corner, t), Mix(corner, to, t), t);
}

}  // namespace

void AwardFlight::Launch(Name picture, Vec3 from, SceneObject& meter, int count,
                         std::function<void(int landed)> whenLanded) {
    const Canvas* canvas = meter.GetInParents<Canvas>();
    SceneObject& layer = canvas ? canvas->Object() : meter.Root();
    const Template<AwardFlight> looks("kit/AwardFlight");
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
    for (float time = 0; time < flight;) {
        co_await NextFrame();
        time += Clock::Current().DeltaSeconds();
        if (goal.meter) goal.place = goal.meter->Position();
        const float share = Ease(Easing::InQuad, time / flight);
        Object().SetPosition(OnArc(from, goal.place, share));
        const float size = Mix(1.0f, sizeAtMeter, share);
        Object().SetLocalScale({size, size, 1});
    }
    Land(goal);
}

void AwardFlight::Land(const Goal& goal) {
    if (goal.meter) Motion::Squash(*goal.meter);
    Sparkle(goal.place);
    Object().Destroy();
    goal.whenThere();
}

void AwardFlight::Sparkle(Vec3 place) {
    if (!sparkle) return;
    const float turn = Randoms::Current().decoration.Float(0, 2 * pi);
    for (int i = 0; i < sparkles; ++i) {
        SceneObject& spark = sparkle.Make(Object().Parent()).Object();
        spark.SetPosition(place);
        const Vec3 middle = spark.LocalPosition();
        const float angle = turn + 2 * pi * static_cast<float>(i) / static_cast<float>(sparkles);
        const Vec3 way(std::cos(angle), std::sin(angle));
        spark.SetLocalPosition(middle + way * sparklesFrom);
        Tweens::Current().MoveLocal(spark, middle + way * sparklesTo, sparkleSeconds).Ease(Easing::OutCubic);
        Tweens::Current().Scale(spark, {0, 0, 1}, sparkleSeconds).Ease(Easing::InQuad).Then([&spark] {
            spark.Destroy();
        });
    }
}

}  // namespace Engine
