/*
 * Turns a draw list into OpenGL calls. For each list the plan and the sheets are made first, then
 * the textures that its pages need, the views of bodies and the vertices. Only then are the sheets
 * drawn, from the last one down to the screen, which is sheet 0. The plan, the sheets and the
 * targets belong to the list that was drawn last, so the const methods that read them make sense
 * only during that drawing. Vertices come in fours, one quad each, and colours reach the blending
 * already multiplied by their opacity.
 */
#include "engine/draw/GlRenderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstddef>
#include <stdexcept>

namespace Engine {
namespace {

using Mode = DrawList::Mask::Mode;

// Places count in pixels, so that half of screenSize lands in the middle, at 0. For kind 3, a
// group, placeOnPage is a share of its own area, which `part` leads to where that area lies on the
// sheet.
constexpr std::string_view spriteCorners = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 placeOnPage;
layout(location = 2) in vec4 color;
layout(location = 3) in uint kind;
layout(location = 4) in vec2 ink;  // additive, weight

uniform vec2 screenSize;
uniform vec4 part;  // of a sheet, where a group lies

out highp vec2 at;
out mediump vec4 tint;
out mediump float outline;
flat out uint isLetter;

void main() {
    gl_Position = vec4(place / screenSize * 2.0 - 1.0, 0.0, 1.0);
    at = kind == 3u ? part.xy + part.zw * placeOnPage : placeOnPage;
    // What has colour but no opacity is added to what lies below.
    tint = vec4(color.rgb * color.a, color.a * (1.0 - ink.x));
    outline = 1.0 - ink.y;
    isLetter = kind;
})";

// For letters `outline` is the level at which ink begins, so more weight lowers it and thickens
// the strokes. For pictures it is how much colour stays: 1 leaves them as they are and 0 makes
// them grey.
constexpr std::string_view spritePixels = R"(
precision highp float;

in highp vec2 at;
in mediump vec4 tint;
in mediump float outline;
flat in uint isLetter;

uniform sampler2D picture, letters;
uniform float leastOpacity;

out vec4 color;

void main() {
    // Between two sizes the larger one is the sharper, and loses nothing.
    vec4 texel = texture(picture, at, -0.45);
#ifdef LETTERS
    // The ink ends within one pixel of the screen, however large the letters are.
    float letter = texture(letters, at).r;
    float softness = max(fwidth(letter), 0.001);
    if (isLetter == 1u) {
        texel = vec4(clamp((letter - outline) / softness + 0.5, 0.0, 1.0));
    } else
#endif
    if (outline < 1.0) {
        float grey = dot(texel.rgb, vec3(0.3, 0.59, 0.11));
        texel.rgb = mix(vec3(grey), texel.rgb, outline);
    }
    if (texel.a < leastOpacity) discard;
    color = texel * tint;
})";

// A sheet grows and shrinks with what scrolls into sight and out again, and with a dialog that opens. So it
// keeps some room, and is made anew only when that isn't enough, or far too much.
void MakeRoom(GlTarget& target, Vec2 size) {
    // With a size.y of 500 the sheet becomes 628 high, and is kept while between 372 and 628 are
    // needed.
    constexpr float spare = 128;
    const float free = target.Size().y - size.y;
    if (target.Size().x != size.x || free < 0 || free > 2 * spare) target.Fit({size.x, size.y + spare});
}

}  // namespace

// The settings go in front because #version has to be the first line of a shader.
GlRenderer::Shader::Shader(std::string_view settings)
    : program(std::string(settings).append(spriteCorners), std::string(settings).append(spritePixels)),
      screenSize(program.Uniform("screenSize")),
      leastOpacity(program.Uniform("leastOpacity")),
      part(program.Uniform("part")) {
    program.Use();
    // The units stay fixed, 0 for pictures and 1 for letters, and a program has to be in use to be
    // told so.
    glUniform1i(program.Uniform("picture"), 0);
    glUniform1i(program.Uniform("letters"), 1);
}

GlRenderer::GlRenderer(GlTextures textures)
    : pictures("#version 300 es\n"),
      mixed("#version 300 es\n#define LETTERS\n"),
      textures(std::move(textures)) {
    glGenVertexArrays(1, &vertexArray);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    // The vertex array remembers this binding, so that binding the array alone brings the indexes
    // back.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    using Vertex = DrawList::Vertex;
    const auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    constexpr int size = sizeof(Vertex);
    for (unsigned i = 0; i < 5; ++i) glEnableVertexAttribArray(i);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, size, offset(offsetof(Vertex, x)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, size, offset(offsetof(Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, size, offset(offsetof(Vertex, color)));
    // The kind stays a whole number, as the shader takes a uint. The bytes of the colour and the
    // ink are scaled instead, so that 255 arrives as 1.
    glVertexAttribIPointer(3, 1, GL_UNSIGNED_BYTE, size, offset(offsetof(Vertex, kind)));
    glVertexAttribPointer(4, 2, GL_UNSIGNED_BYTE, true, size, offset(offsetof(Vertex, additive)));
}

GlRenderer::~GlRenderer() {
    glDeleteVertexArrays(1, &vertexArray);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void GlRenderer::Upload(const std::vector<DrawList::Vertex>& vertices) {
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(DrawList::Vertex)),
                 vertices.data(), GL_STREAM_DRAW);

    const std::size_t quads = vertices.size() / 4;
    // The indexes are the same for all lists, so they are made again only when there are more
    // quads than they cover.
    if (quads <= indexedQuads) return;
    // Twice what is needed, so that a slowly growing list doesn't bring this on each time: 3 quads
    // make 1024, 600 make 1200.
    indexedQuads = std::max<std::size_t>(quads * 2, 1024);
    std::vector<std::uint32_t> indexes;
    indexes.reserve(indexedQuads * 6);
    for (std::uint32_t quad = 0; quad < indexedQuads; ++quad) {
        // Two triangles with a common edge: quad 2 has the vertices 8 to 11 and gives 8, 9, 10 and
        // 10, 11, 8.
        for (const std::uint32_t corner : {0u, 1u, 2u, 2u, 3u, 0u}) indexes.push_back(quad * 4 + corner);
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indexes.size() * sizeof indexes[0]),
                 indexes.data(), GL_STATIC_DRAW);
}

unsigned GlRenderer::TextureOf(DrawPlan::Page page) const {
    switch (page.kind) {
        case DrawList::Kind::Models: return models->Texture(page.number);
        // The screen is sheet 0 and has no target, so the first target belongs to sheet 1. The
        // group asked for must not lie on the screen's sheet.
        case DrawList::Kind::Groups: return targets[sheets.Places()[page.number].sheet - 1].Texture();
        default: return textures.Get(page);
    }
}

void GlRenderer::Draw(const DrawPlan::Call& call, const DrawList& list) const {
    const DrawList::Mask mask = call.batch->mask;
    const bool isShape = mask.mode == Mode::Apply;
    const Shader& shader = call.letters ? mixed : pictures;
    shader.program.Use();
    glUniform2f(shader.screenSize, list.ScreenSize().x, list.ScreenSize().y);
    // A shape counts where it is at least half opaque. Fainter pixels are discarded and so leave
    // no mark in the stencil.
    glUniform1f(shader.leastOpacity, isShape ? 0.5f : 0.0f);
    if (call.letters) {
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, TextureOf(*call.letters));
        // Pictures are bound to unit 0, so it has to be active again before one is bound below.
        glActiveTexture(GL_TEXTURE0);
    }
    if (call.picture) glBindTexture(GL_TEXTURE_2D, TextureOf(*call.picture));
    if (call.picture && call.picture->kind == DrawList::Kind::Groups) {
        const std::size_t group = call.picture->number;
        const auto& [sheet, at] = sheets.Places()[group];
        const Vec2 size = list.Groups()[group].area.Size(), whole = targets[sheet - 1].Size();
        // A group of 200 by 300 at (0, 150) on a sheet of 800 by 600 gives 0, 0.25, 0.25, 0.5.
        glUniform4f(shader.part, at.x / whole.x, at.y / whole.y, size.x / whole.x, size.y / whole.y);
    }
    Aim(*call.batch, list);

    // Neither Keep nor Cut adds colour of its own. Keep multiplies what lies there by the drawn
    // opacity, so that 1 leaves it and 0 clears it, and Cut does the opposite.
    if (mask.mode == Mode::Keep) {
        glBlendFunc(GL_ZERO, GL_SRC_ALPHA);
    } else {
        glBlendFunc(mask.mode == Mode::Cut ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
    // Only a shape writes to the stencil, and only the bits of its own layer. The comparison below
    // looks at no other bits either, so that layers don't disturb each other.
    glStencilMask(isShape ? mask.layer : 0);
    glStencilOp(GL_KEEP, GL_KEEP, isShape ? GL_REPLACE : GL_KEEP);
    glStencilFunc(mask.mode == Mode::Inside    ? GL_EQUAL
                  : mask.mode == Mode::Outside ? GL_NOTEQUAL
                                               : GL_ALWAYS,
                  mask.layer, mask.layer);

    // Six indexes stand for four vertices: a first vertex of 8 means index 12, which begins at
    // byte 48.
    const std::size_t firstIndex = call.firstVertex / 4 * 6;
    glDrawElements(GL_TRIANGLES, static_cast<int>(call.vertexCount / 4 * 6), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(std::uint32_t)));
}

void GlRenderer::Aim(const DrawList::Batch& batch, const DrawList& list) const {
    const auto pixel = [](float place) { return static_cast<int>(std::lround(place)); };
    const Rect &clip = batch.clip, &area = list.Groups()[batch.group].area;
    const Vec2 at = sheets.Places()[batch.group].at, screen = list.ScreenSize();
    const int right = pixel(at.x - area.x), up = pixel(at.y - area.y);
    // The viewport keeps the size of the screen and is only moved, so that the vertices can stay
    // in places of the screen. An area that begins at x 300 and lies at 0 on its sheet moves it by
    // -300, and what was at 310 lands at 10.
    glViewport(right, up, pixel(screen.x), pixel(screen.y));
    // Others lie around the area.
    const int left = pixel(std::max(clip.x, area.x)), bottom = pixel(std::max(clip.y, area.y));
    // A clip that misses the area would give a negative size, which OpenGL refuses with an error.
    // With 0 nothing is drawn.
    glScissor(left + right, bottom + up, std::max(0, pixel(std::min(clip.Right(), area.Right())) - left),
              std::max(0, pixel(std::min(clip.Top(), area.Top())) - bottom));
}

void GlRenderer::DrawSheet(std::size_t number, const DrawList& list) const {
    // Clearing heeds the scissor and the stencil mask, and the last call before may have left both
    // of them narrow.
    glDisable(GL_SCISSOR_TEST);
    glStencilMask(0xff);
    glClearColor(0, 0, 0, number == 0 ? 1 : 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    for (const DrawPlan::Call& call : plan.Calls()) {
        if (sheets.Places()[call.batch->group].sheet == number) Draw(call, list);
    }
}

void GlRenderer::ExpectBodies() {
    if (!models) models.emplace();
}

void GlRenderer::Draw(const DrawList& list) {
    plan.Make(list);
    sheets.Make(list);
    std::vector<DrawPlan::Page> pages = plan.Pages();
    // These two kinds are drawn by the renderer itself, so `textures` has nothing to prepare for
    // them.
    std::erase_if(pages, [](DrawPlan::Page page) {
        return page.kind == DrawList::Kind::Models || page.kind == DrawList::Kind::Groups;
    });
    GlModels::AddPages(list.ModelViews(), pages);
    textures.Prepare(pages);
    if (!list.ModelViews().empty()) ExpectBodies();
    if (models) models->Draw(list.ModelViews(), textures);
    // This leaves the vertex array bound for all calls below, so nothing may bind another one
    // until they are done.
    Upload(list.Vertices());

    glEnable(GL_BLEND);
    glEnable(GL_STENCIL_TEST);
    targets.resize(sheets.Count() - 1);
    int screen = 0;
    // The list may go into the window or into the frame of DrawPicture, so what was bound is
    // remembered before the sheets bind their own.
    if (!targets.empty()) glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &screen);
    // The last first, as those before it show what lies there.
    for (std::size_t sheet = targets.size(); sheet > 0; --sheet) {
        GlTarget& target = targets[sheet - 1];
        MakeRoom(target, {list.ScreenSize().x, sheets.HeightOf(sheet)});
        glBindFramebuffer(GL_FRAMEBUFFER, target.Frame());
        DrawSheet(sheet, list);
    }
    if (!targets.empty()) glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(screen));
    DrawSheet(0, list);
    glActiveTexture(GL_TEXTURE0);
}

Picture GlRenderer::DrawPicture(const DrawList& list) {
    const int width = static_cast<int>(list.ScreenSize().x), height = static_cast<int>(list.ScreenSize().y);
    unsigned frame = 0, buffers[2] = {};
    glGenFramebuffers(1, &frame);
    glGenRenderbuffers(2, buffers);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    const auto attach = [&](unsigned buffer, GLenum format, GLenum place) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorage(GL_RENDERBUFFER, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(buffers[0], GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(buffers[1], GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);

    Picture picture;
    // Without a complete frame the picture stays empty, which is how the failure is known after
    // the clearing up.
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) {
        Draw(list);
        picture = Picture(width, height);
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
        // The card counts rows from the bottom.
        for (int y = 0; y < height / 2; ++y)
            std::swap_ranges(picture.At(0, y), picture.At(0, y) + width * 4, picture.At(0, height - 1 - y));
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &frame);
    glDeleteRenderbuffers(2, buffers);
    if (picture.pixels.empty())
        throw std::runtime_error("The graphics card can't draw a picture of this size");
    return picture;
}

}  // namespace Engine
