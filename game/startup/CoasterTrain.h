#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace Game {

// Runs the objects below it as the cars of a train along a track: slowly up the first hill, then by their own
// weight, and after a rest once more.
class CoasterTrain : public Engine::Component {
public:
    static auto Fields() {
        using Self = CoasterTrain;
        return Engine::Members<&Self::track, &Self::gap, &Self::pull, &Self::gravity, &Self::rest,
                               &Self::start>();
    }

    void WhenCreated() override;
    void EveryFrame() override;

private:
    struct Point {
        Engine::Vec2 place;
        float distance = 0;  // along the track
    };
    struct Spot {
        Engine::Vec2 place;
        float slope = 0;  // in degrees
    };
    Spot At(float distance) const;
    void PlaceCars();

    // Its start, then for each curve the two points that pull at it, and its end.
    std::vector<Engine::Vec2> track;
    float gap = 100;      // from car to car
    float pull = 100;     // the speed at which it is drawn uphill
    float gravity = 600;  // with which it runs downhill
    float rest = 2;       // seconds between two rides
    float start = 0;      // how far it is at first

    std::vector<Point> points;
    float front = 0;    // of the first car, along the track
    float highest = 0;  // that the train has been on this ride
    float waited = 0;
};

}  // namespace Game
