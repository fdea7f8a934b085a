/*
 * Moves an object along a bowed path to a target that may itself move or vanish. StartArcMotion
 * builds an ArcMotionPath and starts a coroutine, which calls Move once a frame until the path is
 * finished and then runs the callback. The path keeps its progress as a share of the way, so
 * place, speed and scale all follow from that share and the time passed.
 */
#include "game/match3/flights/ArcMotion.h"

#include <cmath>

#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/match3/flights/CollectMotion.h"
#include "game/match3/flights/FlyingObject.h"

namespace Rivoze::Source::Match3 {

using Engine::Vec3;

// --- One flight

ArcMotionPath::ArcMotionPath(const ArcSettings& settings, const Start& start)
    : settings(settings),
      start(start),
      lastTargetPlace(start.target->Position()),
      speed(settings.speed),
      scaleDuration(settings.scaleDuration > 0 ? settings.scaleDuration : settings.duration) {
    const Vec3 way = GetEndPosition() - start.from;
    const double distance = std::hypot(way.x, way.y);
    // The duration includes the delay and must be longer than it. A way of 6 with a duration of 1
    // and a delay of 0.5 gives 6 / (0.5 * 12) = 1 way a second, which GetSpeed still holds within
    // its limits.
    if (settings.duration > 0) speed = distance / ((settings.duration - start.delay) * 12);
    if (settings.speed > 0 && settings.scaleDuration == 0) {
        // At speed 1 and without a scale delay, a way of 8 changes the scale over one second.
        scaleDuration = settings.delayStartScale + distance / settings.speed * 0.125;
    }
}

Vec3 ArcMotionPath::GetEndPosition() const {
    // If the target vanishes, the flight goes on to where it was last seen. The depth stays that
    // of the start.
    const Vec3 place = start.target ? start.target->Position() : lastTargetPlace;
    return {place.x, place.y, start.from.z};
}

double ArcMotionPath::GetSpeed() const {
    double now = speed;
    // From decayStart on, the acceleration curve no longer counts. With the default decay a speed
    // of 1.4 falls evenly to 1.4 - 0.21 = 1.19 at the end.
    if (position >= settings.decayStart && settings.decayAmount > 0) {
        const double window = 1 - settings.decayStart;
        now -= settings.decayAmount * now * ((position - window) / window);
    } else if (settings.accelerationCurve) {
        now *= settings.accelerationCurve->At(static_cast<float>(position));
    }
    // The lower limit is applied last and wins if the two contradict each other.
    return std::max(std::min(now, settings.speedLimit), settings.speedLimitMin);
}

bool ArcMotionPath::Advance(float seconds) {
    if (start.target) lastTargetPlace = start.target->Position();
    // The scale's clock also runs during the delay, so the object may change size before it sets
    // off.
    scaleTime += seconds;
    if (waited < start.delay) {
        waited += seconds;
        return false;
    }
    position += GetSpeed() * seconds;
    return true;
}

Vec3 ArcMotionPath::GetPosition() const {
    const Vec3 way = GetEndPosition() - start.from;
    const auto t = static_cast<float>(position);
    // Half an ellipse: a tenth of the way along, the bow has 0.6 of its height, and halfway all of
    // it. The max keeps the root valid when the last step goes past 1.
    const float bow = std::sqrt(std::max(0.0f, 1 - (t - 0.5f) * (t - 0.5f) / 0.25f)) * start.height;
    const float aside = bow * settings.xCurve.At(t);
    return {start.from.x + t * way.x + (start.invert ? -aside : aside),
            start.from.y + t * way.y + bow * settings.yCurve.At(t), start.from.z};
}

std::optional<Vec3> ArcMotionPath::GetScale() const {
    if (scaleTime < settings.delayStartScale) return {};
    const float share =
        scaleDuration > 0 ? (scaleTime - settings.delayStartScale) / static_cast<float>(scaleDuration) : 0;
    Vec3 scale = Mix(settings.beginFlightScale, settings.endFlightScale, std::clamp(share, 0.0f, 1.0f));
    // Past the end the curves are left out, so the scale settles at exactly endFlightScale.
    if (share <= 1) {
        if (!settings.scaleCurveX.Keys().empty()) scale.x *= settings.scaleCurveX.At(share);
        if (!settings.scaleCurveY.Keys().empty()) scale.y *= settings.scaleCurveY.At(share);
    }
    return scale;
}

// --- The component

void ArcMotion::WhenEnabled() {
    if (!flyingObject) flyingObject = Object().GetInParents<FlyingObject>();
}

void ArcMotion::StartArcMotion(Engine::SceneObject& target, std::function<void()> whenThere, float givenDelay,
                               bool invertX, float heightMultiplier, const std::optional<Vec3>& startBeside) {
    Object().SetLocalScale(settings.startScale);
    const float height = Engine::Randoms::Current().decoration.Float(settings.heightMin, settings.heightMax);
    const Vec3 beside = startBeside.value_or(customStartPosition);
    const Vec3 from = Object().Position() + beside;
    const bool goesThereFirst = beside != Vec3{} && flyToStartPosDuration > 0;
    if (goesThereFirst)
        Engine::Tweens::Current()
            .Move(Object(), from, flyToStartPosDuration)
            .Delay(delayStart)
            .Ease(flyToStartPosMotionType);
    // A given delay replaces delayStart, but the other two parts are added in any case: 0.3 given,
    // 0.1 for the arc and 0.2 for the move to the start make 0.6 s.
    path.emplace(settings, ArcMotionPath::Start{
                               .from = from,
                               .target = target,
                               .height = height * heightMultiplier,
                               .invert = invertX,
                               .delay = (givenDelay != 0 ? givenDelay : delayStart) + delayArcMotion +
                                        (goesThereFirst ? flyToStartPosDuration : 0),
                           });
    onComplete = std::move(whenThere);
    // A new start replaces a flight under way, whose callback is dropped without being called.
    flight.Stop();
    flight = Start(ArcMotionCoroutine());
}

void ArcMotion::StopArcMotion() {
    path.reset();
    // A stopped flight does not count as arrived, so its callback is discarded. Disabling the
    // component does the same.
    onComplete = {};
    flight.Stop();
}

bool ArcMotion::Move() {
    if (!path) return false;
    const float seconds = Engine::Clock::Current().DeltaSeconds();
    if (path->Advance(seconds)) {
        Vec3 place = path->GetPosition();
        if (auto* wave = Get<CollectMotion>()) place.y += wave->Advance(seconds);
        Object().SetPosition(place);
    }
    if (const auto scale = path->GetScale()) Object().SetLocalScale(*scale);
    if (!path->IsFinished()) return true;
    // The last step may overshoot and the wave may still lift the object, so it is put exactly on
    // the end.
    Object().SetPosition(path->GetEndPosition());
    path.reset();
    return false;
}

Engine::Routine ArcMotion::ArcMotionCoroutine() {
    flyingObject->ToggleGraphic(true);
    do {
        co_await Engine::NextFrame();
    } while (Move());
    // The member is emptied before the call, so the callback can start another flight without its
    // own function being destroyed while it runs.
    if (const auto arrived = std::exchange(onComplete, {})) arrived();
}

}  // namespace Rivoze::Source::Match3
