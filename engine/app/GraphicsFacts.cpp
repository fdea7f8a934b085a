/*
 * Asks OpenGL on the current thread what it is and can do, and gives nothing where no context is
 * current.
 */
#include "engine/app/GraphicsFacts.h"

#include <GLES3/gl3.h>
#include <SDL.h>

namespace Engine {
namespace {

std::string Text(GLenum fact) {
    const GLubyte* text = glGetString(fact);
    // A failed query gives null, from which no std::string may be made.
    return text ? reinterpret_cast<const char*>(text) : "";
}

int Number(GLenum fact) {
    GLint number = 0;
    glGetIntegerv(fact, &number);
    return number;
}

}  // namespace

std::optional<GraphicsFacts> GraphicsFacts::Read() {
    if (!SDL_GL_GetCurrentContext()) return std::nullopt;
    // Joins both parts for comparing: 3.1 becomes 31, where compute shaders come in, and 3.2
    // becomes 32, which brings cubemap arrays and separate blending.
    const int version = 10 * Number(GL_MAJOR_VERSION) + Number(GL_MINOR_VERSION);
    return GraphicsFacts{.name = Text(GL_RENDERER),
                         .vendor = Text(GL_VENDOR),
                         .version = Text(GL_VERSION),
                         .maxTextureSize = Number(GL_MAX_TEXTURE_SIZE),
                         .maxCubemapSize = Number(GL_MAX_CUBE_MAP_TEXTURE_SIZE),
                         .renderTargets = Number(GL_MAX_DRAW_BUFFERS),
                         .hasComputeShaders = version >= 31,
                         .hasCubemapArrays = version >= 32,
                         .blendsTargetsApart = version >= 32};
}

}  // namespace Engine
