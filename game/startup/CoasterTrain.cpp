#include "game/startup/CoasterTrain.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"

namespace Game {

using Engine::Mix;
using Engine::Vec2;

void CoasterTrain::WhenCreated() {
    constexpr int stepsPerCurve = 32;
    points.clear();
    for (std::size_t curve = 0; curve + 3 < track.size(); curve += 3) {
        for (int step = curve == 0 ? 0 : 1; step <= stepsPerCurve; ++step) {
            const float t = static_cast<float>(step) / stepsPerCurve, rest = 1 - t;
            const Vec2 place = track[curve] * (rest * rest * rest) +
                               track[curve + 1] * (3 * rest * rest * t) +
                               track[curve + 2] * (3 * rest * t * t) + track[curve + 3] * (t * t * t);
            const float way =
                points.empty() ? 0 : points.back().distance + (place - points.back().place).Length();
            points.push_back({place, way});
        }
    }
    if (points.empty()) {
        Engine::LogError("The train '" + Object().Name() + "' has no track");
        return SetEnabled(false);
    }
    front = start;
    highest = At(front).place.y;
    PlaceCars();
}

void CoasterTrain::EveryFrame() {
    const float seconds = Engine::Clock::Current().DeltaSeconds();
    const float length = points.back().distance + gap * static_cast<float>(Object().Children().size());
    if (front >= length) {
        waited += seconds;
        if (waited < rest) return;
        front = waited = 0;
        highest = points.front().place.y;
    }
    const float height = At(front - gap * static_cast<float>(Object().Children().size() - 1) / 2).place.y;
    highest = std::max(highest, height);
    front += std::sqrt(pull * pull + 2 * gravity * (highest - height)) * seconds;
    PlaceCars();
}

CoasterTrain::Spot CoasterTrain::At(float distance) const {
    auto next = std::ranges::upper_bound(points, distance, {}, &Point::distance);
    next = std::clamp(next, points.begin() + 1, points.end() - 1);
    const Point& last = *std::prev(next);
    const Vec2 way = next->place - last.place;
    const float share = Engine::Clamp01((distance - last.distance) / (next->distance - last.distance));
    return {Mix(last.place, next->place, share), std::atan2(way.y, way.x) * 180 / Engine::pi};
}

void CoasterTrain::PlaceCars() {
    float distance = front;
    for (const auto& car : Object().Children()) {
        // Before and after its ride it is out of sight.
        car->SetActive(distance > 0 && distance < points.back().distance);
        const Spot spot = At(distance);
        car->SetLocalPosition(spot.place);
        car->SetLocalEulerAngles({0, 0, spot.slope});
        distance -= gap;
    }
}

}  // namespace Game
