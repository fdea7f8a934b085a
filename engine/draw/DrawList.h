#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/Sprites.h"

namespace Engine {

// How a picture is laid on what is there already.
struct Ink {
    Color color;
    // Brightens instead of covering: glows, rays, flashes.
    bool additive = false;
};

// The picture of one frame as plain data, in the order in which it is laid down. Whatever shows something
// adds to it; a renderer draws it, and tests read it. Everything goes into few batches, as textures, colours
// and blending are told corner by corner.
class DrawList {
public:
    enum class Kind : std::uint8_t {
        Picture,
        Letters,  // distances from a glyph's outline, in the texture's red channel
    };
    struct Vertex {
        float x, y;          // pixels on the screen, y up
        std::uint16_t u, v;  // 0 to 65535 across the page
        std::array<std::uint8_t, 4> color;
        std::uint8_t page;
        Kind kind;
        std::uint8_t additive;  // 0 or 255
        std::uint8_t weight;    // of letters: how far out the ink goes, 128 is the outline itself
    };
    // Which earlier shapes cut what follows, and whether it is such a shape itself. Bits are those of the
    // layers.
    struct Mask {
        enum class Mode : std::uint8_t { None, Apply, Inside, Outside } mode = Mode::None;
        std::uint8_t layer = 0;
        friend bool operator==(Mask, Mask) = default;
    };
    // Drawn in one call.
    struct Batch {
        std::uint32_t firstVertex = 0,
                      vertexCount =
                          0;  // four for each quad: lower left, upper left, upper right, lower right
        Rect clip;
        Mask mask;
    };

    void Begin(Vec2 screenSize);

    // Where the world of what follows lies on the screen.
    void SetView(const Placement& worldToScreen) { view = worldToScreen; }
    const Placement& View() const { return view; }

    // Cuts what follows to a rectangle of the screen, and to those around it.
    void PushClip(Rect onScreen);
    void PopClip();
    Rect Clip() const { return clips.back(); }
    void SetMask(Mask mask);

    // A whole picture over an area of the object's own space. Margins that the packer cut off stay empty.
    void AddPicture(const Placement& place, Rect area, const Sprite& sprite, Ink ink);
    // A picture whose borders keep their size, times `borderScale`, while its middle fills the area.
    void AddSliced(const Placement& place, Rect area, const Sprite& sprite, Ink ink, float borderScale = 1);
    // Any four corners in the object's space, with their places on a page.
    void AddQuad(const Placement& place, const std::array<Vec2, 4>& corners,
                 const std::array<Vec2, 4>& texture, std::uint8_t page, Ink ink, Kind kind = Kind::Picture,
                 std::uint8_t weight = 0);

    const std::vector<Vertex>& Vertices() const { return vertices; }
    const std::vector<Batch>& Batches() const { return batches; }

private:
    Batch& OpenBatch();

    Vec2 screen;
    Placement view;
    std::vector<Rect> clips;
    Mask mask;
    std::vector<Vertex> vertices;
    std::vector<Batch> batches;
};

}  // namespace Engine
