#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/data/Members.h"
#include "engine/draw/Models.h"
#include "engine/draw/Sprites.h"

namespace Engine {

// How a picture is laid on what is there already.
struct Ink {
    Color color;
    // Brightens instead of covering: glows, rays, flashes.
    bool additive = false;
    // The share of its colours that a picture has lost.
    float greyness = 0;
};

// The picture of one frame as plain data, in the order in which it is laid down. Whatever shows something
// adds to it; a renderer draws it, and tests read it. Everything goes into few batches, as textures, colours
// and blending are told corner by corner.
class DrawList {
public:
    enum class Kind : std::uint8_t {
        Picture,
        Letters,  // distances from a glyph's outline, on a page of LetterPages
        Models,   // a view of solid bodies; the page is its number in `ModelViews`
        Groups,   // what was drawn as one; the page is its number in `Groups`
    };
    struct Vertex {
        float x, y;  // pixels on the screen, y up
        float u, v;  // 0 to 1 across the page
        std::array<std::uint8_t, 4> color;
        std::uint8_t page;
        Kind kind;
        std::uint8_t additive;  // 0 or 255
        std::uint8_t weight;    // of letters: how far out the ink goes, 128 is the outline itself;
                                // of pictures: their greyness

        friend bool operator==(const Vertex&, const Vertex&) = default;
    };
    // Which earlier shapes cut what follows, and whether it is such a shape itself. Bits are those of the
    // layers. A shape reaches as far as its picture is more than half opaque, whatever its own colour; one of
    // no opacity at all shapes unseen.
    struct Mask {
        enum class Mode : std::uint8_t {
            None,
            Apply,    // adds this shape to its layer
            Inside,   // is seen only where the layer has shapes
            Outside,  // is seen only where it has none
            // These need no layer: they change what is there already of the group that they are drawn in,
            // with soft edges and whatever their own colour.
            Keep,  // leaves only what lies under the shape
            Cut,   // takes away what lies under it
        } mode = Mode::None;
        std::uint8_t layer = 0;

        static auto Fields() { return Members<&Mask::mode, &Mask::layer>(); }
        friend bool operator==(Mask, Mask) = default;
    };
    // Drawn in one call.
    struct Batch {
        std::uint32_t firstVertex = 0;
        std::uint32_t vertexCount = 0;  // four a quad: lower left, upper left, upper right, lower right
        Rect clip;
        Mask mask;
        std::uint8_t group = 0;  // 0 is the screen itself

        friend bool operator==(const Batch&, const Batch&) = default;
    };
    // An area of the screen, in whole pixels, and the group that it is laid on.
    struct Group {
        Rect area;
        std::uint8_t around = 0;

        friend bool operator==(const Group&, const Group&) = default;
    };

    void Begin(Vec2 screenSize);
    Vec2 ScreenSize() const { return screen; }

    // Where the world of what follows lies on the screen.
    void SetView(const Placement& worldToScreen) { view = worldToScreen; }
    const Placement& View() const { return view; }

    // Cuts what follows to a rectangle of the screen, and to those around it.
    void PushClip(Rect onScreen);
    void PopClip();
    Rect Clip() const { return clips.back(); }
    void SetMask(Mask newMask) { mask = newMask; }
    Mask CurrentMask() const { return mask; }
    // Of all that follows, besides its own.
    void SetOpacity(float share) { opacity = share; }

    // What is drawn from now on becomes one picture before it is laid down: so it fades as one, or is cut. A
    // group may hold others, but no masks with layers. False, and nothing to end, where nobody would see it.
    bool BeginGroup(Rect onScreen);
    void EndGroup(float share = 1);
    // Lays it down only as far as the shape reaches that is drawn by `drawShape`.
    template <class DrawShape>
    void EndGroupWithin(DrawShape&& drawShape) {
        const auto first = static_cast<std::ptrdiff_t>(vertices.size());
        SetMask({Mask::Mode::Keep});
        drawShape();
        SetMask({});
        LayDownGroup({vertices.begin() + first, vertices.end()}, 1);
    }

    // A whole picture over an area of the object's own space; one of negative width or height is mirrored.
    // Margins that the packer cut off stay empty.
    void AddPicture(const Placement& place, Rect area, const Sprite& sprite, Ink ink);
    // A picture whose borders keep their size, times `borderScale`, while its middle fills the area. One that
    // has borders on two opposite sides only keeps their shape instead: they grow with the area's other side.
    void AddSliced(const Placement& place, Rect area, const Sprite& sprite, Ink ink, float borderScale = 1);
    // Any four corners in the object's space, with their places on a page from 0 to 1.
    void AddQuad(const Placement& place, const std::array<Vec2, 4>& corners,
                 const std::array<Vec2, 4>& texture, std::uint8_t page, Ink ink, Kind kind = Kind::Picture,
                 std::uint8_t weight = 0);

    // What a camera sees, over an area of the screen.
    void AddModels(Rect onScreen, ModelView seen);

    // Whether both look the same.
    friend bool operator==(const DrawList& a, const DrawList& b) {
        return a.screen == b.screen && a.pageChanges == b.pageChanges && a.batches == b.batches &&
               a.vertices == b.vertices && a.groups == b.groups && a.modelViews == b.modelViews;
    }

    const std::vector<Vertex>& Vertices() const { return vertices; }
    // For whoever changes what has just been added.
    std::span<Vertex> VerticesFrom(std::size_t first) { return std::span(vertices).subspan(first); }
    const std::vector<Batch>& Batches() const { return batches; }
    const std::vector<ModelView>& ModelViews() const { return modelViews; }
    // Each after those around it. The first is the screen.
    const std::vector<Group>& Groups() const { return groups; }

private:
    // From an object's own space to the screen.
    struct Flat {
        Vec2 right, up, origin;
        Vec2 operator()(float x, float y) const { return origin + right * x + up * y; }
    };
    Flat ToScreen(const Placement& place) const;
    // What leaves nothing but its shape on its group.
    bool IsKnife() const { return mask.mode == Mask::Mode::Keep || mask.mode == Mask::Mode::Cut; }
    // A shape counts however little of it shows.
    bool IsSeen(Ink ink) const {
        return ink.color.a * opacity > 0 || mask.mode == Mask::Mode::Apply || IsKnife();
    }
    void Add(const std::array<Vec2, 4>& onScreen, const std::array<Vec2, 4>& texture, const Vertex& look);
    // A quad whose sides are parallel to the page's, where it reaches from `low` to `high`.
    void AddUpright(const Flat& toScreen, Vec2 lowerLeft, Vec2 upperRight, Vec2 low, Vec2 high,
                    const Vertex& look);
    Vertex Look(std::uint8_t page, Ink ink, Kind kind, std::uint8_t weight) const;
    void LayDownGroup(std::vector<Vertex> corners, float share);
    Batch& OpenBatch();

    Vec2 screen;
    // A page may have got another picture in the same place.
    std::uint32_t pageChanges = 0;
    Placement view;
    std::vector<Rect> clips;
    Mask mask;
    float opacity = 1;
    std::vector<Vertex> vertices;
    std::vector<Batch> batches;
    std::vector<Group> groups;
    std::uint8_t group = 0;
    std::vector<ModelView> modelViews;
};

}  // namespace Engine
