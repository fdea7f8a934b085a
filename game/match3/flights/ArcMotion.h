#pragma once

#include <optional>

#include "engine/core/Curve.h"
#include "engine/core/Easing.h"
#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

class FlyingObject;

// How fast and how far off its straight way a flight goes. Speeds are shares of the way a second.
struct ArcSettings {
    static auto Fields() {
        using Self = ArcSettings;
        return Engine::Members<&Self::heightMin, &Self::heightMax, &Self::xCurve, &Self::yCurve, &Self::speed,
                               &Self::duration, &Self::scaleDuration, &Self::speedLimitMin, &Self::speedLimit,
                               &Self::decayStart, &Self::decayAmount, &Self::accelerationCurve,
                               &Self::startScale, &Self::beginFlightScale, &Self::endFlightScale,
                               &Self::scaleCurveX, &Self::scaleCurveY, &Self::delayStartScale>();
    }

    float heightMin = 2.5f, heightMax = 3;
    // The weight of the swing on each axis along the way.
    Engine::Curve xCurve, yCurve;
    double speed = 1;
    // Sets the speed by the length of the way instead.
    double duration = 0;
    double speedLimitMin = 1, speedLimit = 1.5;
    double decayStart = 0.5, decayAmount = 0.15;
    std::optional<Engine::Curve> accelerationCurve;

    Engine::Vec3 startScale{1, 1, 1}, beginFlightScale{1, 1, 1}, endFlightScale{1, 1, 1};
    Engine::Curve scaleCurveX, scaleCurveY;
    float delayStartScale = 0;
    // 0: as the way is long.
    double scaleDuration = 0;
};

// One flight: a straight line to a target that may move, with half an ellipse on top.
class ArcMotionPath {
public:
    struct Start {
        Engine::Vec3 from;
        Engine::Handle<Engine::SceneObject> target;
        float height = 0;
        bool invert = false;
        float delay = 0;
    };
    ArcMotionPath(const ArcSettings& settings, const Start& start);

    // Lets time pass; false while the flight waits for its start.
    bool Advance(float seconds);
    Engine::Vec3 GetPosition() const;
    // None while the scale has not begun to change.
    std::optional<Engine::Vec3> GetScale() const;
    bool IsFinished() const { return position >= 1; }
    Engine::Vec3 GetEndPosition() const;

private:
    double GetSpeed() const;

    const ArcSettings& settings;
    Start start;
    Engine::Vec3 lastTargetPlace;
    double position = 0;  // along the way, from 0 to 1
    double speed, scaleDuration;
    float waited = 0;
    float scaleTime = 0;
};

// Flies its object along an arc.
class ArcMotion : public Engine::Component {
public:
    static auto Fields() {
        using Self = ArcMotion;
        return Engine::Members<&Self::settings, &Self::delayStart, &Self::delayArcMotion,
                               &Self::delayBeforeReturn, &Self::customStartPosition,
                               &Self::flyToStartPosDuration, &Self::flyToStartPosMotionType>();
    }

    ArcSettings settings;
    // How long the object stays, unseen, when it has arrived: its trail may still fade.
    float delayBeforeReturn = 0;
    // The move to which whatever the flight does is counted; -1 stands for the one then being played.
    int moveNumber = 0;

    // A flight may have its own start beside the object's place.
    void StartArcMotion(Engine::SceneObject& target, std::function<void()> onComplete, float givenDelay = 0,
                        bool invertX = false, float heightMultiplier = 1,
                        const std::optional<Engine::Vec3>& startBeside = {});
    void StopArcMotion();
    // Promised to other programs.
    bool HasPath() const { return path.has_value(); }
    FlyingObject& Flyer() const { return *flyingObject; }

    void WhenEnabled() override;
    void WhenDisabled() override { StopArcMotion(); }

protected:
    // Subclasses watch over their flight.
    virtual Engine::Routine ArcMotionCoroutine();
    // One frame of it; false when it has arrived.
    bool Move();

    FlyingObject* flyingObject = nullptr;
    std::function<void()> onComplete;

private:
    float delayStart = 0, delayArcMotion = 0, flyToStartPosDuration = 0;
    // So far beside the object's place its arcs begin. The object moves there first if that may take time.
    Engine::Vec3 customStartPosition;
    Engine::Easing flyToStartPosMotionType = Engine::Easing::Linear;
    std::optional<ArcMotionPath> path;
    Engine::RoutineHandle flight;
};

}  // namespace Rivoze::Source::Match3
