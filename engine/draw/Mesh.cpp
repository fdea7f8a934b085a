/*
 * Builds boxes, discs and balls as grids of points and keeps one finished mesh for each shape and
 * size. A body adds its points row by row, and JoinGrid makes triangles from their numbers alone,
 * so the rows and columns it is told must match the order in which they were added. The picture is
 * laid on from above, by x and z, on the walls as well.
 */
#include "engine/draw/Mesh.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

constexpr int stepsOfEdge = 3;
constexpr int stepsRound = 40;

// Joins neighbouring points of a grid that was added row by row from `first` on.
void JoinGrid(Mesh& mesh, std::size_t first, int rows, int columns) {
    // Each cell gives two triangles: with 8 columns and `first` 0, the first cell joins 0, 8, 9
    // and 9, 1, 0.
    for (int row = 0; row + 1 < rows; ++row) {
        for (int column = 0; column + 1 < columns; ++column) {
            const auto a =
                static_cast<std::uint32_t>(first + static_cast<std::size_t>(row) * columns + column);
            const auto b = a + static_cast<std::uint32_t>(columns);
            for (const std::uint32_t corner : {a, b, b + 1, b + 1, a + 1, a}) mesh.corners.push_back(corner);
        }
    }
}

// Seen from above.
Vec2 OnPicture(Vec3 place, Vec3 size) { return {0.5f + place.x / size.x, 0.5f - place.z / size.z}; }

// Places along an edge from -1 to 1 that are close together where it is rounded.
std::vector<float> Steps(float half, float radius) {
    // Half 1 and radius 0.3 give -1, -0.96, -0.85 and -0.7, then the same mirrored: eight places,
    // with a single wide step over the flat middle.
    std::vector<float> steps;
    for (int i = 0; i <= stepsOfEdge; ++i)
        steps.push_back(-half + radius * (1 - std::cos(pi / 2 * static_cast<float>(i) / stepsOfEdge)));
    for (int i = stepsOfEdge; i >= 0; --i) steps.push_back(-steps[static_cast<std::size_t>(i)]);
    return steps;
}

}  // namespace

Mesh Mesh::Box(Vec3 size) {
    Mesh mesh;
    const Vec3 half = size * 0.5f;
    const float radius = std::min({half.x, half.y, half.z}) * 0.3f;
    const Vec3 inner{half.x - radius, half.y - radius, half.z - radius};
    const auto add = [&](Vec3 onCube) {
        // Pulls the point back into a smaller box and pushes it out again by the radius, which
        // rounds edges and corners. In a box of 2 each way, the corner (1, 1, 1) has its core at
        // 0.7 and ends at about 0.87 on each axis. Every measure must be above 0, or `out` has no
        // length to divide by.
        const Vec3 core{std::clamp(onCube.x, -inner.x, inner.x), std::clamp(onCube.y, -inner.y, inner.y),
                        std::clamp(onCube.z, -inner.z, inner.z)};
        const Vec3 out = onCube - core, normal = out * (1 / out.Length());
        const Vec3 place = core + normal * radius;
        mesh.vertices.push_back({place, normal, OnPicture(place, size)});
    };
    const auto xs = Steps(half.x, radius), ys = Steps(half.y, radius), zs = Steps(half.z, radius);
    const auto side = [&](const std::vector<float>& rows, const std::vector<float>& columns, auto at) {
        const std::size_t first = mesh.vertices.size();
        for (const float row : rows) {
            for (const float column : columns) add(at(row, column));
        }
        JoinGrid(mesh, first, static_cast<int>(rows.size()), static_cast<int>(columns.size()));
    };
    // Sides share no points, but where two meet, both work out the same places and normals.
    // Opposite sides add their points in the same order, so seen from outside their triangles wind
    // opposite ways.
    for (const float to : {-1.0f, 1.0f}) {
        side(ys, xs, [&](float y, float x) { return Vec3{x, y, to * half.z}; });
        side(ys, zs, [&](float y, float z) { return Vec3{to * half.x, y, z}; });
        side(zs, xs, [&](float z, float x) { return Vec3{x, to * half.y, z}; });
    }
    return mesh;
}

// Rings of one outline, from the middle of the upper side round the edges to the middle of the lower one.
Mesh Mesh::Disc(Vec3 size) {
    Mesh mesh;
    const Vec3 half = size * 0.5f;
    const float radius = std::min({half.x, half.y, half.z}) * 0.4f;
    struct Ring {
        float width, height;  // shares of the inner size, and what the rounding adds
        float out, up;        // the normal
    };
    std::vector<Ring> rings{{0, 1, 0, 1}};
    for (int i = 0; i <= stepsOfEdge; ++i) {
        const float angle = pi / 2 * static_cast<float>(i) / stepsOfEdge;
        rings.push_back({1, 1, std::sin(angle), std::cos(angle)});
    }
    // Mirrors the five rings, last one first, so that the rows run on downwards; between the two
    // middle ones lies the upright wall.
    for (int i = static_cast<int>(rings.size()) - 1; i >= 0; --i) {
        const Ring& above = rings[static_cast<std::size_t>(i)];
        rings.push_back({above.width, -above.height, above.out, -above.up});
    }
    for (const Ring& ring : rings) {
        // The last point of a ring lies on its first, so that the grid closes without a special
        // case.
        for (int i = 0; i <= stepsRound; ++i) {
            const float angle = 2 * pi * static_cast<float>(i) / stepsRound;
            const Vec3 way{std::cos(angle), 0, std::sin(angle)};
            const Vec3 normal = way * ring.out + Vec3{0, ring.up, 0};
            const Vec3 core{way.x * (half.x - radius) * ring.width, (half.y - radius) * ring.height,
                            way.z * (half.z - radius) * ring.width};
            const Vec3 place = core + normal * radius;
            mesh.vertices.push_back({place, normal, OnPicture(place, size)});
        }
    }
    JoinGrid(mesh, 0, static_cast<int>(rings.size()), stepsRound + 1);
    return mesh;
}

Mesh Mesh::Ball(Vec3 size) {
    Mesh mesh;
    constexpr int rows = stepsRound / 2;
    for (int row = 0; row <= rows; ++row) {
        const float down = pi * static_cast<float>(row) / rows;
        for (int i = 0; i <= stepsRound; ++i) {
            const float angle = 2 * pi * static_cast<float>(i) / stepsRound;
            const Vec3 normal{std::sin(down) * std::cos(angle), std::cos(down),
                              std::sin(down) * std::sin(angle)};
            const Vec3 place{normal.x * size.x / 2, normal.y * size.y / 2, normal.z * size.z / 2};
            mesh.vertices.push_back({place, normal, OnPicture(place, size)});
        }
    }
    JoinGrid(mesh, 0, rows + 1, stepsRound + 1);
    return mesh;
}

std::shared_ptr<const Mesh> Meshes::Get(MeshShape shape, Vec3 size) {
    // Null for a new key, and still valid after the mesh is built, as a map doesn't move its
    // entries. Sizes must match exactly and Get erases nothing, so a body that keeps changing its
    // size adds a mesh each time.
    std::shared_ptr<const Mesh>& known = meshes[{shape, size.x, size.y, size.z}];
    if (known) return known;
    Mesh mesh = shape == MeshShape::Box    ? Mesh::Box(size)
                : shape == MeshShape::Disc ? Mesh::Disc(size)
                                           : Mesh::Ball(size);
    // Measured on the finished points: a box of 2 each way gets about 1.51, as rounding takes
    // something off its corners.
    for (const Mesh::Vertex& vertex : mesh.vertices)
        mesh.radius = std::max(mesh.radius, vertex.place.Length());
    known = std::make_shared<const Mesh>(std::move(mesh));
    return known;
}

}  // namespace Engine
