#pragma once

#include <memory>
#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/Sprites.h"

namespace Engine {

struct Mesh;

// Bodies as a camera sees them, as plain data.
struct ModelView {
    struct Model {
        std::shared_ptr<const Mesh> mesh;
        Placement place;
        Color color;
        // Lies on its upper and lower side; none if its size is 0.
        Sprite picture;
        float shine = 0;

        friend bool operator==(const Model&, const Model&) = default;
    };

    // The camera looks along z.
    Placement worldToCamera;
    Vec2 size;  // on the screen, in pixels
    // How far to the side and upwards it sees, for each unit ahead.
    Vec2 reach;
    float nearest = 0.05f, farthest = 100;
    // Where the light comes from, in the world.
    Vec3 light;
    std::vector<Model> models;

    friend bool operator==(const ModelView&, const ModelView&) = default;
};

}  // namespace Engine
