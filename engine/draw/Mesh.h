#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <tuple>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Service.h"

namespace Engine {

// A solid body's surface in triangles.
struct Mesh {
    struct Vertex {
        Vec3 place, normal;
        // Where on the picture that lies on its upper and lower side, from 0 to 1; y goes down.
        Vec2 picture;
    };

    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> corners;  // three a triangle
    float radius = 0;                    // of a ball about the origin that holds it all

    // With rounded edges, about the origin.
    static Mesh Box(Vec3 size);
    // A coin, a can, a pillar; it stands upright.
    static Mesh Disc(Vec3 size);
    static Mesh Ball(Vec3 size);
};

enum class MeshShape { Box, Disc, Ball };

// Bodies of the same shape and size share one mesh.
class Meshes : public Service<Meshes> {
public:
    std::shared_ptr<const Mesh> Get(MeshShape shape, Vec3 size);

private:
    std::map<std::tuple<MeshShape, float, float, float>, std::shared_ptr<const Mesh>> meshes;
};

}  // namespace Engine
