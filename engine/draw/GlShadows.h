#pragma once

#include <functional>

#include "engine/draw/GlMatrix.h"
#include "engine/draw/GlProgram.h"
#include "engine/draw/Models.h"

namespace Engine {

// How far the light gets: bodies seen from where it comes, so that those behind others lie in their shadow.
class GlShadows {
public:
    GlShadows();
    GlShadows(const GlShadows&) = delete;
    GlShadows& operator=(const GlShadows&) = delete;
    ~GlShadows();

    // Calls `drawMesh` for each body, with what leads its points to the light.
    void Draw(const ModelView& view, const std::function<void(const ModelView::Model&)>& drawMesh);
    unsigned Texture() const { return texture; }
    // From the world to the texture: x, y and depth from 0 to 1.
    const GlMatrix& ToTexture() const { return toTexture; }

private:
    void MakeTexture();

    GlProgram program;
    int toLight;
    unsigned texture = 0, frame = 0;
    GlMatrix toTexture{};
};

}  // namespace Engine
