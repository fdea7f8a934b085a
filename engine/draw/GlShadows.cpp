/*
 * Draws the bodies of a view as the light sees them and keeps only their depth, in a square
 * texture. ToLight fits a box around the bodies, and Draw sends each of them through it. The same
 * way is kept in `toTexture`, so the texture and the matrix both belong to the view that was drawn
 * last.
 */
#include "engine/draw/GlShadows.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/draw/Mesh.h"

namespace Engine {
namespace {

constexpr int size = 1024;

constexpr std::string_view shadowCorners = R"(#version 300 es
layout(location = 0) in vec3 place;
uniform mat4 toLight;
void main() { gl_Position = toLight * vec4(place, 1.0); })";

// There is no colour to write, and the depth is stored without the shader's help.
constexpr std::string_view shadowPixels = R"(#version 300 es
void main() {})";

// From the world to a cube of 2 that holds all bodies, its z along the light.
Placement ToLight(const ModelView& view) {
    const Vec3 forward = view.light * -1;
    const Vec3 aside = Cross({0, 0, 1}, forward);
    // A light from straight above or below is parallel to the z axis and gives no direction aside,
    // so the x axis is taken.
    const Vec3 right = aside.Length() > 0.01f ? aside * (1 / aside.Length()) : Vec3{1, 0, 0};
    const Placement towards = Placement{right, Cross(forward, right), forward, {}}.Inverse();
    Vec3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};
    for (const ModelView::Model& model : view.models) {
        const Placement place = towards * model.place;
        // The longest axis counts, so that the sphere still holds a body that is stretched more
        // one way than another.
        const float grown = std::max({place.right.Length(), place.up.Length(), place.forward.Length()});
        const float radius = model.mesh->radius * grown;
        const Vec3 at = place.origin;
        low = {std::min(low.x, at.x - radius), std::min(low.y, at.y - radius),
               std::min(low.z, at.z - radius)};
        high = {std::max(high.x, at.x + radius), std::max(high.y, at.y + radius),
                std::max(high.z, at.z + radius)};
    }
    const Vec3 half = (high - low) * 0.5f, middle = (high + low) * 0.5f;
    // The middle goes to 0 and the edges to -1 and 1: with x from 2 to 10, half is 4 and middle 6,
    // so 10 becomes 10 / 4 - 6 / 4 = 1.
    const Placement fit{{1 / half.x, 0, 0},
                        {0, 1 / half.y, 0},
                        {0, 0, 1 / half.z},
                        {-middle.x / half.x, -middle.y / half.y, -middle.z / half.z}};
    return fit * towards;
}

}  // namespace

GlShadows::GlShadows() : program(shadowCorners, shadowPixels), toLight(program.Uniform("toLight")) {}

void GlShadows::MakeTexture() {
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, size, size);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // A lookup now gives the outcome of a comparison instead of a depth. OpenGL ES smooths a depth
    // texture only in this mode, so the linear filters above depend on it.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &frame);
    int before = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(before));
}

GlShadows::~GlShadows() {
    glDeleteTextures(1, &texture);
    glDeleteFramebuffers(1, &frame);
}

void GlShadows::Draw(const ModelView& view, const std::function<void(const ModelView::Model&)>& drawMesh) {
    const Placement towards = ToLight(view);
    // From -1 to 1 into 0 to 1, as textures are looked up: -1 becomes 0, and 0 becomes 0.5.
    constexpr Placement toShares{{0.5f, 0, 0}, {0, 0.5f, 0}, {0, 0, 0.5f}, {0.5f, 0.5f, 0.5f}};
    toTexture = ToMatrix(toShares * towards);
    if (texture == 0) MakeTexture();
    // The frame, the viewport and the program stay changed afterwards. The depth test isn't turned
    // on here, so it has to be on already, or no depth is written.
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, size, size);
    glClear(GL_DEPTH_BUFFER_BIT);
    program.Use();
    for (const ModelView::Model& model : view.models) {
        const GlMatrix matrix = ToMatrix(towards * model.place);
        glUniformMatrix4fv(toLight, 1, false, matrix.data());
        drawMesh(model);
    }
}

}  // namespace Engine
