/*
 * Draws views of solid models with OpenGL ES, each into a texture of its own with smooth edges.
 * For each view, Draw fits a target, has the shadows drawn from the same meshes, draws the models
 * into multisampled buffers and blends the samples into the target's flat texture. DrawView sets
 * what the shaders need for each model, and DrawMesh draws the body that BodyOf keeps on the card
 * for a mesh. AddPages gathers the pages that DrawView binds for the pictures.
 */
#include "engine/draw/GlModels.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cstddef>

#include "engine/draw/GlMatrix.h"
#include "engine/draw/Mesh.h"

namespace Engine {
namespace {

constexpr int samples = 4;

// `upright` is taken from the normal before the model is turned, so the picture stays on the same
// faces however the model lies. The shadow place isn't divided by w, so `toShadows` must be free
// of perspective.
constexpr std::string_view modelCorners = R"(#version 300 es
layout(location = 0) in vec3 place;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 picture;

uniform mat4 toWorld, toClip, toShadows;

out highp vec3 inWorld, outwards, inShadows;
out highp vec2 onPicture;
out highp float upright;

void main() {
    vec4 world = toWorld * vec4(place, 1.0);
    inWorld = world.xyz;
    inShadows = (toShadows * world).xyz;
    outwards = mat3(toWorld) * normal;
    onPicture = picture;
    upright = abs(normal.y);
    gl_Position = toClip * world;
})";

// The picture is laid over the colour as premultiplied texels are, and the result is multiplied by
// alpha as well. Four comparisons around a point soften the shadow's edge, and the bias grows from
// 0.002 to 0.008 as the surface turns away from the light.
constexpr std::string_view modelPixels = R"(#version 300 es
precision highp float;
precision highp sampler2DShadow;

in highp vec3 inWorld, outwards, inShadows;
in highp vec2 onPicture;
in highp float upright;

uniform vec3 eye, light;
uniform vec4 color;
uniform float shine;
uniform vec4 cut;     // from the whole picture to what is left of it: factor, then offset
uniform vec4 onPage;  // where that lies: place and size
uniform sampler2D page;
uniform sampler2DShadow shadows;

// How much of the light arrives, with soft edges. A surface must not shade itself, least of all a steep one.
float Arriving(float facing) {
    vec3 here = inShadows - vec3(0.0, 0.0, 0.002 + 0.006 * (1.0 - facing));
    float arriving = 0.0;
    for (int x = -1; x <= 1; x += 2) {
        for (int y = -1; y <= 1; y += 2)
            arriving += texture(shadows, here + vec3(x, y, 0.0) * 0.0012);
    }
    return arriving / 4.0;
}

out vec4 result;

void main() {
    vec2 at = onPicture * cut.xy + cut.zw;
    vec4 texel = texture(page, onPage.xy + clamp(at, 0.0, 1.0) * onPage.zw);
    // The sides have none of it.
    texel *= at == clamp(at, 0.0, 1.0) ? smoothstep(0.7, 0.95, upright) : 0.0;
    vec3 surface = texel.rgb + color.rgb * (1.0 - texel.a);

    vec3 normal = normalize(outwards), view = normalize(eye - inWorld);
    float facing = max(dot(normal, light), 0.0), lit = facing * Arriving(facing);
    // Light comes back from the ground and the sky as well, so nothing is ever black.
    float around = 0.52 + 0.13 * normal.y;
    float glint = pow(max(dot(normal, normalize(light + view)), 0.0), 40.0) * shine * min(lit * 4.0, 1.0);
    float rim = pow(1.0 - max(dot(normal, view), 0.0), 3.0) * shine * 0.5;
    result = vec4(surface * (around + 0.55 * lit) + glint + rim * surface, 1.0) * color.a;
})";

// Things get smaller as they are further away, along z.
GlMatrix ToClip(const ModelView& view) {
    const float near = view.nearest, far = view.farthest;
    // Depth comes out as -1 at the nearest and 1 at the farthest. With 1 and 3, depth is 2 and
    // shift -3: z of 1 gives -1 / 1, z of 3 gives 3 / 3. The card divides by w, which is z.
    const float depth = (far + near) / (far - near), shift = -2 * far * near / (far - near);
    GlMatrix matrix = ToMatrix(view.worldToCamera);
    for (std::size_t column = 0; column < 4; ++column) {
        float* at = matrix.data() + column * 4;
        const float z = at[2];
        at[0] /= view.reach.x;
        at[1] /= view.reach.y;
        at[2] = z * depth + (column == 3 ? shift : 0);
        at[3] = z;
    }
    return matrix;
}

}  // namespace

GlModels::GlModels()
    : program(modelCorners, modelPixels),
      toWorld(program.Uniform("toWorld")),
      toClip(program.Uniform("toClip")),
      eye(program.Uniform("eye")),
      light(program.Uniform("light")),
      color(program.Uniform("color")),
      shine(program.Uniform("shine")),
      cut(program.Uniform("cut")),
      onPage(program.Uniform("onPage")),
      toShadows(program.Uniform("toShadows")) {
    // glUniform1i sets the program in use. Shadows get unit 1, as `page` stays on 0, GL's default,
    // and samplers of different kinds can't share a unit.
    program.Use();
    glUniform1i(program.Uniform("shadows"), 1);
}

GlModels::~GlModels() {
    for (Target& target : targets) Delete(target);
    for (auto& [mesh, body] : bodies) Delete(body);
}

// GL ignores the number 0, so a target that was never fitted can go too. Clearing it lets Fit make
// the buffers anew.
void GlModels::Delete(Target& target) {
    glDeleteRenderbuffers(1, &target.color);
    glDeleteRenderbuffers(1, &target.depth);
    glDeleteFramebuffers(1, &target.smoothFrame);
    target = {};
}

// The numbers stay in the body, so it has to be dropped or filled again, as BodyOf does.
void GlModels::Delete(Body& body) {
    glDeleteVertexArrays(1, &body.vertexArray);
    glDeleteBuffers(1, &body.vertices);
    glDeleteBuffers(1, &body.corners);
}

void GlModels::AddPages(const std::vector<ModelView>& views, std::vector<GlTextures::Page>& pages) {
    for (const ModelView& view : views) {
        for (const ModelView::Model& model : view.models) {
            const GlTextures::Page page{DrawList::Kind::Picture, model.picture.page};
            if (std::ranges::find(pages, page) == pages.end()) pages.push_back(page);
        }
    }
}

// When the flat texture's Fit returns true, both multisampled buffers take its width and height,
// since samples can only be blended between areas of the same size.
void GlModels::Fit(Target& target, Vec2 size) {
    if (!target.flat.Fit(size)) return;
    if (!target.smoothFrame) glGenFramebuffers(1, &target.smoothFrame);
    glBindFramebuffer(GL_FRAMEBUFFER, target.smoothFrame);
    const auto attach = [&](unsigned& buffer, GLenum format, GLenum place) {
        if (!buffer) glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, target.flat.Width(),
                                         target.flat.Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(target.color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(target.depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

// Bodies are found by the mesh's address, which a new mesh may get once the old one is gone. The
// weak pointer tells: if it has expired, the old body is deleted and filled afresh.
const GlModels::Body& GlModels::BodyOf(const std::shared_ptr<const Mesh>& mesh) {
    Body& body = bodies[mesh.get()];
    if (body.vertexArray && !body.mesh.expired()) return body;
    if (body.vertexArray) Delete(body);
    body.mesh = mesh;
    body.count = static_cast<int>(mesh->corners.size());
    glGenVertexArrays(1, &body.vertexArray);
    glGenBuffers(1, &body.vertices);
    glGenBuffers(1, &body.corners);
    // Bound before the buffers: the vertex array remembers the buffer of corners and, through
    // glVertexAttribPointer, that of the vertices.
    glBindVertexArray(body.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, body.vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(mesh->vertices.size() * sizeof(Mesh::Vertex)),
                 mesh->vertices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, body.corners);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                 static_cast<GLsizeiptr>(mesh->corners.size() * sizeof(std::uint32_t)), mesh->corners.data(),
                 GL_STATIC_DRAW);
    const auto part = [](unsigned number, int numbers, std::size_t offset) {
        glEnableVertexAttribArray(number);
        glVertexAttribPointer(number, numbers, GL_FLOAT, false, sizeof(Mesh::Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    part(0, 3, offsetof(Mesh::Vertex, place));
    part(1, 3, offsetof(Mesh::Vertex, normal));
    part(2, 2, offsetof(Mesh::Vertex, picture));
    return body;
}

void GlModels::DrawView(const ModelView& view, const GlTextures& textures) {
    const GlMatrix clip = ToClip(view);
    glUniformMatrix4fv(toClip, 1, false, clip.data());
    const Vec3 from = view.worldToCamera.Inverse().origin;
    glUniform3f(eye, from.x, from.y, from.z);
    glUniform3f(light, view.light.x, view.light.y, view.light.z);
    for (const ModelView::Model& model : view.models) {
        const GlMatrix world = ToMatrix(model.place);
        glUniformMatrix4fv(toWorld, 1, false, world.data());
        glUniform4f(color, model.color.r, model.color.g, model.color.b, model.color.a);
        glUniform1f(shine, model.shine);
        const Sprite& picture = model.picture;
        const Rect &left = picture.trimmed, &on = picture.texture;
        // Leads from a place on the whole picture to one on its trimmed rest. Of 100 across,
        // trimmed to 80 from x = 10, 0.1 becomes 0.1 * 1.25 - 0.125 = 0 and 0.9 becomes 1. Places
        // on the picture run down, but the trimmed top is measured upwards.
        if (picture.size.x > 0) {
            glUniform4f(cut, picture.size.x / left.width, picture.size.y / left.height, -left.x / left.width,
                        (left.Top() - picture.size.y) / left.height);
            glBindTexture(GL_TEXTURE_2D, textures.Get({DrawList::Kind::Picture, picture.page}));
        } else {
            // Puts every point at -1, outside the picture, so the shader shows the colour alone
            // whatever texture is bound.
            glUniform4f(cut, 0, 0, -1, -1);
        }
        glUniform4f(onPage, on.x, on.y, on.width, on.height);
        DrawMesh(model.mesh);
    }
}

void GlModels::DrawMesh(const std::shared_ptr<const Mesh>& mesh) {
    const Body& body = BodyOf(mesh);
    glBindVertexArray(body.vertexArray);
    glDrawElements(GL_TRIANGLES, body.count, GL_UNSIGNED_INT, nullptr);
}

void GlModels::Draw(const std::vector<ModelView>& views, const GlTextures& textures) {
    // Their textures are as large as the screen.
    for (; targets.size() > views.size(); targets.pop_back()) Delete(targets.back());
    if (views.empty()) return;
    // Bound again at the end. Scissor, stencil and blending stay off and the viewport stays
    // changed, so the caller must set those it needs.
    int frameBefore = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &frameBefore);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_BLEND);
    glEnable(GL_DEPTH_TEST);
    // Where no model is, the texture stays see-through.
    glClearColor(0, 0, 0, 0);
    if (targets.size() < views.size()) targets.resize(views.size());
    for (std::size_t i = 0; i < views.size(); ++i) {
        Target& target = targets[i];
        Fit(target, views[i].size);
        // The views share one `shadows`, so it is drawn anew just before the view that looks at
        // it, and before frame, viewport and program are set for that view.
        shadows.Draw(views[i], [&](const ModelView::Model& model) { DrawMesh(model.mesh); });
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, shadows.Texture());
        // DrawView binds pages without choosing a unit, so 0 must be the active one.
        glActiveTexture(GL_TEXTURE0);
        glBindFramebuffer(GL_FRAMEBUFFER, target.smoothFrame);
        const int width = target.flat.Width(), height = target.flat.Height();
        glViewport(0, 0, width, height);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        program.Use();
        glUniformMatrix4fv(toShadows, 1, false, shadows.ToTexture().data());
        DrawView(views[i], textures);
        // Only the frame to draw to changes; the smooth one is still read, and the blit blends its
        // samples.
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.flat.Frame());
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
    glDisable(GL_DEPTH_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(frameBefore));
}

}  // namespace Engine
