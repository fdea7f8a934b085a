/*
 * Makes the texture and the framebuffer behind a target, and frees them along with it.
 */
#include "engine/draw/GlTarget.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace Engine {

GlTarget::~GlTarget() {
    glDeleteTextures(1, &numbers.texture);
    glDeleteFramebuffers(1, &numbers.frame);
}

bool GlTarget::Fit(Vec2 size) {
    // Fractions are cut off and no side gets below 1, so 800.7 by 0 becomes 800 by 1.
    const int width = std::max(1, static_cast<int>(size.x)), height = std::max(1, static_cast<int>(size.y));
    if (numbers.width == width && numbers.height == height) return false;
    *this = GlTarget();
    // The old texture and framebuffer are gone with the temporary that they were swapped into, as
    // storage made by glTexStorage2D can't change its size.
    auto& [ownWidth, ownHeight, texture, frame] = numbers;
    ownWidth = width;
    ownHeight = height;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glGenFramebuffers(1, &frame);
    // It stays bound afterwards, but only when something new was made.
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    return true;
}

}  // namespace Engine
