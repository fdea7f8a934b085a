#pragma once

#include <cstddef>
#include <optional>
#include <string_view>

#include "engine/core/Service.h"
#include "engine/draw/DrawPlan.h"
#include "engine/draw/GlModels.h"
#include "engine/draw/GlProgram.h"
#include "engine/draw/GlTarget.h"
#include "engine/draw/GlTextures.h"
#include "engine/draw/Picture.h"

namespace Engine {

// Draws lists with OpenGL ES 3, in the context that was current when it was made. A call looks at one page of
// pictures and one of letters, so that a screen takes a handful of them.
class GlRenderer : public Service<GlRenderer> {
public:
    explicit GlRenderer(GlTextures textures = {});
    ~GlRenderer();

    // Into the window, or whatever else is bound.
    void Draw(const DrawList& list);
    // The same as pixels, of the list's own size.
    Picture DrawPicture(const DrawList& list);
    // Solid bodies will soon be seen. What draws them takes a moment to make.
    void ExpectBodies();

private:
    struct Shader {
        explicit Shader(std::string_view settings);
        GlProgram program;
        int screenSize, leastOpacity;
    };
    void Upload(const std::vector<DrawList::Vertex>& vertices);
    // All that one group holds, onto what is bound.
    void DrawGroup(std::size_t number, const DrawList& list) const;
    void Draw(const DrawPlan::Call& call, const DrawList& list) const;
    unsigned TextureOf(DrawPlan::Page page) const;

    Shader pictures, mixed;
    unsigned vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
    std::size_t indexedQuads = 0;
    GlTextures textures;
    // Once bodies were expected or seen.
    std::optional<GlModels> models;
    // One for each group but the screen.
    std::vector<GlTarget> targets;
    DrawPlan plan;
};

}  // namespace Engine
